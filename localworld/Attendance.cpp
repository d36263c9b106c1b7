#include "localworld/Attendance.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <filesystem>
#include <stdexcept>
#include <system_error>

namespace localworld {

namespace {

/// Each place is a byte of the file. The lock is the opened file's, so that two in one program tell of each other, too.
int Lock(int file, int command, short kind, int place, short* found = nullptr) {
    struct flock lock {};
    lock.l_type = kind;
    lock.l_whence = SEEK_SET;
    lock.l_start = place;
    lock.l_len = 1;
    int result = 0;
    do result = fcntl(file, command, &lock);
    while (result != 0 && errno == EINTR);
    if (found) *found = lock.l_type;
    return result;
}

}  // namespace

Attendance::Attendance(const std::string& path) {
    using Clock = std::atomic<std::int64_t>;
    static_assert(Clock::is_always_lock_free);
    std::error_code ignored;  // what can't be made can't be opened either
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    if (std::filesystem::is_directory(path, ignored)) std::filesystem::rename(path, path + ".folder", ignored);
    const auto openFile = [&] { return open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600); };
    file = openFile();
    // Somebody else's, say after one start as root.
    if (file < 0 && std::rename(path.c_str(), (path + ".old").c_str()) == 0) file = openFile();
    // With a place on the disk, or the first tick would end the program on a full one.
    int error = file < 0 ? errno : posix_fallocate(file, 0, sizeof(Clock));
    void* memory = error == 0 ? mmap(nullptr, sizeof(Clock), PROT_READ | PROT_WRITE, MAP_SHARED, file, 0) : MAP_FAILED;
    if (memory == MAP_FAILED) {
        if (error == 0) error = errno;
        if (file >= 0) close(file);
        throw std::runtime_error(path + " can't be written: " + std::generic_category().message(error));
    }
    passed = static_cast<Clock*>(memory);
}

Attendance::~Attendance() {
    munmap(passed, sizeof *passed);
    close(file);
}

bool Attendance::Take(Place place) const { return Lock(file, F_OFD_SETLK, F_WRLCK, place) == 0; }

void Attendance::Join(Place place) const {
    if (Lock(file, F_OFD_SETLKW, F_RDLCK, place) != 0) throw std::runtime_error("the local world can't be locked");
}

bool Attendance::IsTaken(Place place) const {
    short found = F_UNLCK;
    return Lock(file, F_OFD_GETLK, F_WRLCK, place, &found) == 0 && found != F_UNLCK;
}

}  // namespace localworld
