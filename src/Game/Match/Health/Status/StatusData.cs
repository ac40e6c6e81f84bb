namespace Game.Match.Health;

/// <summary>What a status remembers of one application.</summary>
public class StatusData;
