-- How many players have each number of trophies. Counting all better players for each place took too long with many of them.
CREATE TABLE ranking_counts (
  character TEXT NOT NULL,
  country TEXT NOT NULL, -- '*' for the whole world
  trophies INTEGER NOT NULL,
  players INTEGER NOT NULL,
  PRIMARY KEY (character, country, trophies)
) WITHOUT ROWID;

INSERT INTO ranking_counts SELECT character, country, trophies, COUNT(*) FROM rankings GROUP BY country, character, trophies;

INSERT INTO ranking_counts SELECT character, '*', trophies, COUNT(*) FROM rankings GROUP BY character, trophies;

CREATE TRIGGER rankings_counted AFTER INSERT ON rankings BEGIN
  INSERT INTO ranking_counts VALUES (NEW.character, NEW.country, NEW.trophies, 1), (NEW.character, '*', NEW.trophies, 1) ON CONFLICT DO UPDATE SET players = players + 1;
END;

CREATE TRIGGER rankings_moved AFTER UPDATE ON rankings BEGIN
  INSERT INTO ranking_counts VALUES (NEW.character, NEW.country, NEW.trophies, 1), (NEW.character, '*', NEW.trophies, 1) ON CONFLICT DO UPDATE SET players = players + 1;
  UPDATE ranking_counts SET players = players - 1 WHERE character = OLD.character AND country IN (OLD.country, '*') AND trophies = OLD.trophies;
  DELETE FROM ranking_counts WHERE character = OLD.character AND country IN (OLD.country, '*') AND trophies = OLD.trophies AND players = 0;
END;

CREATE TRIGGER rankings_removed AFTER DELETE ON rankings BEGIN
  UPDATE ranking_counts SET players = players - 1 WHERE character = OLD.character AND country IN (OLD.country, '*') AND trophies = OLD.trophies;
  DELETE FROM ranking_counts WHERE character = OLD.character AND country IN (OLD.country, '*') AND trophies = OLD.trophies AND players = 0;
END;
