using Engine.Network;

namespace Game.Match.Items;

/// <summary>An item that a player carried.</summary>
[Wire]
public readonly partial record struct PlayerItemStruct(string? Item, int Level);
