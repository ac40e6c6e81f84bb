/*
 * On the server, turns a use of the invisibility skill into a start tick, a duration and a
 * shortest cooldown, and hands them to the player's InvisibilityController; without that component
 * it only logs an error.
 */
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Specials;

/// <summary>Makes its player invisible.</summary>
[Starts(SkillSubCategory.Invisibility)]
public sealed class InvisibilityGameInputSystem : SpecialGameInputSystem
{
    /// <summary>Most ticks ahead of the server's tick at which the invisibility may start.</summary>
    private const int MostTicksAhead = 2;

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (!IsServer)
            return;

        if (PlayerObject.GetComponent<InvisibilityController>() is not { } invisibility)
        {
            Log.Error("Controller is null");
            return;
        }

        // A start too far ahead is cut: at server tick 100, input tick 105 becomes 102, while 98
        // stays 98.
        var properties = new InvisibilityProperties(
            Math.Min(Special.InputTick, Tick + MostTicksAhead), TicksOf(NetworkDataType.Duration), Data.Get<short>(NetworkDataType.InvisibilitySpecialMinMillisecondsCooldown));
        invisibility.PlayInvisibility(properties, Special);
    }
}
