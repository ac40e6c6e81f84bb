using Protos;

namespace Game.Account.Modes;

public static class ProtoDataGameModeExtensions
{
    public static GameModeType GetGameModeType(this DataGameMode mode) => GameModeExtensions.GetModeFromString(mode.Key);

    public static int GetMaxPlayers(this DataGameMode mode) => (int)(mode.TeamSize * mode.TotalTeams);
}
