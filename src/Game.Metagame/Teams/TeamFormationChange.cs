namespace Game.Metagame.Teams;

/// <summary>A kind of change in the player's team.</summary>
public enum TeamFormationChange { None, MemberJoined, MemberLeft, ChangedStatus }
