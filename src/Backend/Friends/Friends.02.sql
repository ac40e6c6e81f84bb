-- Identifies the network address of the sender; 0 if unknown. Prevents one person with many accounts from filling a player's list.
ALTER TABLE friend_requests ADD COLUMN crowd INTEGER NOT NULL DEFAULT 0;
