namespace Game.Match.Specials;

/// <summary>The timing of one invisibility.</summary>
/// <param name="Tick">The tick at which it starts.</param>
/// <param name="TicksDuration">Duration in ticks.</param>
/// <param name="InvisibilityMinMillisecondsCooldown">The special's shortest cooldown afterwards, in milliseconds.</param>
public readonly record struct InvisibilityProperties(int Tick, int TicksDuration, short InvisibilityMinMillisecondsCooldown);
