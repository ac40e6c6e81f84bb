-- To find the messages of a player who deletes the account, in the chats of all clans.
CREATE INDEX chat_by_requestor ON chat (message ->> '$.requestor.publicID');

CREATE INDEX chat_by_target ON chat (message ->> '$.target.publicID');
