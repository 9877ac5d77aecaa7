// Friends and the blacklist.
#pragma once

class FriendManager {};
