-- Tells requests from one address, so that nobody can fill a player's list with accounts of his own. 0 for nobody knows.
ALTER TABLE friend_requests ADD COLUMN crowd INTEGER NOT NULL DEFAULT 0;
