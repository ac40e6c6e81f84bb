namespace Game.Metagame.Teams;

/// <summary>What has happened in the player's team.</summary>
public enum TeamFormationChange { None, MemberJoined, MemberLeft, ChangedStatus }
