namespace Game.Match.Status;

/// <summary>A mark that lasts for a time; others ask whether a player carries it.</summary>
public partial class TimedStatusBehaviour : StatusBehaviour;
