using Engine.Network;

namespace Game.Match.Visibility;

/// <summary>What a player's map shows beyond the usual.</summary>
[Wire]
public readonly partial record struct MiniMapModifier(bool IsInfraredVisionEnabled, float InfraredRadius);
