-- "due:MATCH:PLAYER" stayed here for ever when a match was broken off.
INSERT INTO due_results SELECT substr(id, 5, length(id) - 41), substr(id, -36), unixepoch() FROM deeds WHERE id LIKE 'due:%:____________________________________';

DELETE FROM deeds WHERE id LIKE 'due:%';
