/*
 * Adds the ImmunityController that protects the player, and has the shell shown until the same end
 * tick.
 */
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Starts the turtle's special. Its player's own client predicts it.</summary>
[Starts(SkillSubCategory.Immunity)]
public sealed class ImmunitySpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        PlayerObject.AddComponent<ImmunityController>().Setup(Special, TicksOf(NetworkDataType.Duration));
    }

    /// <summary>
    /// The end tick matches the one that RpcHide sends, so ImmunitySpecialObserver ignores
    /// whichever announcement comes second.
    /// </summary>
    public override void ExecutePosNotify() =>
        PlayerObject.GetComponent<ImmunitySpecialObserver>()?.StartSpecial(Special.InputTick + TicksOf(NetworkDataType.Duration));
}
