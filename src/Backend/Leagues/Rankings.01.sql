CREATE TABLE rankings (
  player TEXT NOT NULL,
  character TEXT NOT NULL, -- empty for the player's total trophies
  country TEXT NOT NULL,
  trophies INTEGER NOT NULL,
  PRIMARY KEY (player, character)
) WITHOUT ROWID;

CREATE INDEX rankings_of_world ON rankings (character, trophies);

CREATE INDEX rankings_of_countries ON rankings (country, character, trophies);
