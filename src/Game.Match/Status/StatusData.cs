namespace Game.Match.Status;

/// <summary>What a status remembers of one application.</summary>
public class StatusData;
