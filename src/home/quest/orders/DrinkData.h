#pragma once

/// A drink as others than the menu know it: there is nothing to tell of it yet.
class DrinkData {};
