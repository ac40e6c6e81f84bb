/*
 * Sorts match phases by enum order, so reordering MatchState changes HasStarted's answer.
 */
namespace Game.Match.Flow;

public static class MatchStateExtension
{
    public static bool HasStarted(this MatchState state) => state > MatchState.Lobby;

    public static bool HasFinished(this MatchState state) => state is MatchState.Finish or MatchState.Shutdown;
}
