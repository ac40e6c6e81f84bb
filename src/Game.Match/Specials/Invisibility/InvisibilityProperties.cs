namespace Game.Match.Specials;

/// <summary>The timing of one invisibility.</summary>
/// <param name="Tick">When it starts.</param>
/// <param name="TicksDuration">How long it lasts.</param>
/// <param name="InvisibilityMinMillisecondsCooldown">The special's shortest cooldown afterwards.</param>
public readonly record struct InvisibilityProperties(int Tick, int TicksDuration, short InvisibilityMinMillisecondsCooldown);
