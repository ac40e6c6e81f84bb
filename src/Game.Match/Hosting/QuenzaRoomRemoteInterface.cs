namespace Game.Match.Hosting;

/// <summary>Hears whom the metagame servers let into this match.</summary>
public interface QuenzaRoomRemoteInterface
{
    /// <summary>Players who belong to one team were let in.</summary>
    event Action<string[], string>? OnAuthorizedTeam;

    void AuthorizePlayerInRoom(string playerId, string teamId, string gameMode, string gameModeSlotsGroup);

    void SetMatchId(string matchId);
}
