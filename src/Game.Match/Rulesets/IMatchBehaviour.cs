using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;

namespace Game.Match.Rulesets;

/// <summary>Decides what happens in a kind of match when it starts, when someone dies and when it ends.</summary>
public interface IMatchBehaviour
{
    void SetMatchReferee(MatchReferee referee);

    void MatchStarted();

    /// <summary>Ends the match if it is decided.</summary>
    void ValidateFinishMatch();

    void Died(SceneObject player, SceneObject? attacker, ChangeHealthOrigin origin);

    /// <summary>Called each tick.</summary>
    void UpdateLoop();

    /// <summary>Puts a player who was killed back into the match.</summary>
    void RequestRespawn(PlayerController player);

    /// <summary>Takes in what a match changes for a bot.</summary>
    void AddBotValue((int MMRDelta, int ScoreDelta) value, PlayerProfile bot);
}
