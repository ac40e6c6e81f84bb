CREATE TABLE support_tickets (
  key INTEGER PRIMARY KEY,
  sent_at INTEGER NOT NULL, -- Unix seconds
  player TEXT NOT NULL,
  form INTEGER NOT NULL,
  fields TEXT NOT NULL -- JSON
);

CREATE INDEX support_tickets_by_player ON support_tickets (player, sent_at);
