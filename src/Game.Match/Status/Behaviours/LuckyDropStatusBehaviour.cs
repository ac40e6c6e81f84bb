namespace Game.Match.Status;

/// <summary>Marks a player whose victims leave more behind.</summary>
public sealed partial class LuckyDropStatusBehaviour : StatusBehaviour;
