-- Moves the entries "due:MATCH:PLAYER" to a table of their own, where they expire. Here they stayed for ever if a match was aborted.
INSERT INTO due_results SELECT substr(id, 5, length(id) - 41), substr(id, -36), unixepoch() FROM deeds WHERE id LIKE 'due:%:____________________________________';

DELETE FROM deeds WHERE id LIKE 'due:%';
