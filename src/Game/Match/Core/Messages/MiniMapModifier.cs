using Engine.Network;

namespace Game.Match.Core;

/// <summary>What a player's map shows beyond the usual.</summary>
[Wire]
public readonly partial record struct MiniMapModifier(bool IsInfraredVisionEnabled, float InfraredRadius);
