using Engine.Network;

namespace Game.Match.Visibility;

/// <summary>Additional things that a player's map shows.</summary>
[Wire]
public readonly partial record struct MiniMapModifier(bool IsInfraredVisionEnabled, float InfraredRadius);
