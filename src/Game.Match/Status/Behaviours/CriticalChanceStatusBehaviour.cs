namespace Game.Match.Status;

/// <summary>Changes how often the carrier's hits are critical.</summary>
public sealed partial class CriticalChanceStatusBehaviour : StatusValueModifierStatusBehaviour;
