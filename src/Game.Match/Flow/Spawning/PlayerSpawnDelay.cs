using Engine.Network;
using Protos;

namespace Game.Match.Flow;

/// <summary>A player who was let in, before and after his character is there.</summary>
public readonly record struct PlayerSpawnDelay(
    GetPlayerProfileAnswer Profile, string TeamId, int EstimatedSeconds, NetworkConnection Connection, bool HasSpawned, bool IsFromLobby);
