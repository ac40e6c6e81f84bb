using Engine.Network;
using Protos;

namespace Game.Match.Flow;

/// <summary>A player who was admitted to the match, before and after the character is spawned.</summary>
public readonly record struct PlayerSpawnDelay(
    GetPlayerProfileAnswer Profile, string TeamId, int EstimatedSeconds, NetworkConnection Connection, bool HasSpawned, bool IsFromLobby);
