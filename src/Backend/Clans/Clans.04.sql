-- A new clan finds out whether its name is taken.
CREATE INDEX clans_by_name ON clans (name);
