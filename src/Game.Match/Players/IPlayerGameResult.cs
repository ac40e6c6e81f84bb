namespace Game.Match.Players;

/// <summary>Shows how the match ended for its player.</summary>
public interface IPlayerGameResult
{
    void OnPlayerWin();

    void OnPlayerLost();
}
