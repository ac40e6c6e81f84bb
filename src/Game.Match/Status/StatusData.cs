namespace Game.Match.Status;

/// <summary>The data that a status stores for one application.</summary>
public class StatusData;
