using Engine.Network;

namespace Game.Match.Items;

/// <summary>An item of a player, as sent to clients.</summary>
[Wire]
public readonly partial record struct PlayerItemStruct(string? Item, int Level);
