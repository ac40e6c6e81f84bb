/*
 * On the server, starts the boost through the player's SpeedBoostNetworkController and then runs
 * the base logic; elsewhere, or without a player object, it does neither.
 */
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts the tiger's special on the server.</summary>
[Starts(SkillSubCategory.SpeedBoost)]
public sealed class SpeedBoostSpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        if (!IsServer || !PlayerObject.Exists())
            return;

        if (PlayerObject.GetComponent<SpeedBoostNetworkController>() is { } boost)
            boost.StartSpeedBoost();

        base.ExecuteLogic();
    }
}
