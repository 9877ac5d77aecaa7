// The server's notices.
#pragma once

class AnnouncementManager {};
