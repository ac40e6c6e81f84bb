namespace Game.Match.Specials;

/// <summary>The timing of one invisibility.</summary>
/// <param name="Tick">The low half of the tick at which it starts.</param>
/// <param name="TicksDuration">How long it lasts.</param>
/// <param name="InvisibilityMinMillisecondsCooldown">The special's shortest cooldown afterwards.</param>
public readonly record struct InvisibilityProperties(short Tick, short TicksDuration, short InvisibilityMinMillisecondsCooldown);
