CREATE TABLE friends (
  player TEXT NOT NULL,
  friend TEXT NOT NULL, -- each friendship has two rows, one for either player
  PRIMARY KEY (player, friend)
) WITHOUT ROWID;

CREATE TABLE friend_requests (
  requestee TEXT NOT NULL,
  requestor TEXT NOT NULL,
  sent_at INTEGER NOT NULL, -- Unix seconds
  is_declined INTEGER NOT NULL,
  PRIMARY KEY (requestee, requestor)
) WITHOUT ROWID;

CREATE INDEX friend_requests_sent ON friend_requests (requestor);
