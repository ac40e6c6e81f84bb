-- How many players have each score. Counting all better players for each place took too long with many of them.
CREATE TABLE event_score_counts (
  event TEXT NOT NULL,
  score INTEGER NOT NULL,
  players INTEGER NOT NULL,
  PRIMARY KEY (event, score)
) WITHOUT ROWID;

INSERT INTO event_score_counts SELECT event, score, COUNT(*) FROM event_scores GROUP BY event, score;

CREATE TRIGGER event_scores_counted AFTER INSERT ON event_scores BEGIN
  INSERT INTO event_score_counts VALUES (NEW.event, NEW.score, 1) ON CONFLICT DO UPDATE SET players = players + 1;
END;

CREATE TRIGGER event_scores_moved AFTER UPDATE OF score ON event_scores BEGIN
  INSERT INTO event_score_counts VALUES (NEW.event, NEW.score, 1) ON CONFLICT DO UPDATE SET players = players + 1;
  UPDATE event_score_counts SET players = players - 1 WHERE event = OLD.event AND score = OLD.score;
  DELETE FROM event_score_counts WHERE event = OLD.event AND score = OLD.score AND players = 0;
END;

CREATE TRIGGER event_scores_removed AFTER DELETE ON event_scores BEGIN
  UPDATE event_score_counts SET players = players - 1 WHERE event = OLD.event AND score = OLD.score;
  DELETE FROM event_score_counts WHERE event = OLD.event AND score = OLD.score AND players = 0;
END;
