using Engine.Network;

namespace Game.Match.Arena;

/// <summary>A sticker that a player shows while landing.</summary>
[Wire]
public readonly partial record struct LandingStickerData(byte PlayerIndex, string? Type);
