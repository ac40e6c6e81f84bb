-- To check whether the name of a new clan is already taken.
CREATE INDEX clans_by_name ON clans (name);
