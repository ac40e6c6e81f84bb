namespace Game.Match.Status;

/// <summary>Marks a player whose victims drop more.</summary>
public sealed partial class LuckyDropStatusBehaviour : StatusBehaviour;
