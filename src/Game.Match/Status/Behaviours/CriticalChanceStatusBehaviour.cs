namespace Game.Match.Status;

/// <summary>Changes the probability of the carrier's critical hits.</summary>
public sealed partial class CriticalChanceStatusBehaviour : StatusValueModifierStatusBehaviour;
