using Engine.Network;

namespace Game.Match.Network;

/// <summary>A client asks to take part in the match.</summary>
/// <param name="PlayerToken">The player's access token.</param>
/// <param name="Id">The player's public id.</param>
/// <param name="GameVersion">The version of the client.</param>
[Wire]
public readonly partial record struct GameNetworkPlayerReadyMsg(string? PlayerToken, string? Id, string? GameVersion);
