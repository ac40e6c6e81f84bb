CREATE TABLE payments (
  id TEXT PRIMARY KEY, -- the id of the store's transaction
  player TEXT NOT NULL,
  sku TEXT NOT NULL,
  price INTEGER NOT NULL, -- in hundredths of the currency
  at INTEGER NOT NULL, -- Unix seconds
  is_delivered INTEGER NOT NULL
) WITHOUT ROWID;

CREATE INDEX payments_of_players ON payments (player, at);
