namespace Game.Match.Status;

/// <summary>A status without an effect of its own. Other code checks whether a player carries it.</summary>
public partial class TimedStatusBehaviour : StatusBehaviour;
