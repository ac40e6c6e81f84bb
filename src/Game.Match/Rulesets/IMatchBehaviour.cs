using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;

namespace Game.Match.Rulesets;

/// <summary>The rules of a kind of match for its start, for deaths and for its end.</summary>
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

    /// <summary>Equips a player who joins the running match as the others were at its start.</summary>
    void PlayerJoined(SceneObject player);

    /// <summary>Adds a bot's changes of rating and trophies to the next report.</summary>
    void AddBotValue((int MMRDelta, int ScoreDelta) value, PlayerProfile bot);
}
