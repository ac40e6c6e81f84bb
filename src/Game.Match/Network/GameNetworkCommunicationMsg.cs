using Engine.Network;

namespace Game.Match.Network;

/// <summary>A line for a client's log.</summary>
[Wire]
public readonly partial record struct GameNetworkCommunicationMsg(string? Msg, [property: Wire(WireForm.Byte)] MsgLevel Level);
