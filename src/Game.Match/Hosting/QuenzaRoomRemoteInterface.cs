namespace Game.Match.Hosting;

/// <summary>Receives the players whom the metagame servers admit to this match.</summary>
public interface QuenzaRoomRemoteInterface
{
    /// <summary>Raised when the players of a team were admitted, with their ids and the id of the team.</summary>
    event Action<string[], string>? OnAuthorizedTeam;

    void AuthorizePlayerInRoom(string playerId, string teamId, string gameMode, string gameModeSlotsGroup);

    void SetMatchId(string matchId);
}
