/*
 * Describes products of the store as records, one for a product and one that wraps a list of them.
 * The declarations build on each other: product, vector of products, then the record that holds
 * the vector.
 */
#pragma once

#include "platform_sdk/binding/Containers.h"

namespace Morvath {

/* The price is a text, as the store shows it. */
#define PRODUCT_INFO_FIELDS(F)                                               \
    F(std::string, ProductId) F(std::string, Currency) F(std::string, Price) \
    F(std::string, DisplayPrice) F(std::string, StoreLocation)
// A single field, so that the list itself can be passed around as a record.
#define PRODUCT_LIST_FIELDS(F) F(BillingProductInfoVector, ProductList)

namespace native {
struct BillingProductInfo { SDK_FIELDS(BillingProductInfo, PRODUCT_INFO_FIELDS) };
}
class BillingProductInfo : public Record<native::BillingProductInfo> {
    SDK_RECORD(BillingProductInfo, PRODUCT_INFO_FIELDS)
};
SDK_LIST(BillingProductInfoVector, BillingProductInfo)

namespace native {
// Needs BillingProductInfoVector from above to work out the type of its field.
struct BillingProductInfoList { SDK_FIELDS(BillingProductInfoList, PRODUCT_LIST_FIELDS) };
}
class BillingProductInfoList : public Record<native::BillingProductInfoList> {
    SDK_RECORD(BillingProductInfoList, PRODUCT_LIST_FIELDS)
    BillingProductInfoVector productList() const { return getProductList(); }
};

}  // namespace Morvath
