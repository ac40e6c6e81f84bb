/*
 * Converts the special's input and data into ChargedDashThrustProperties and passes them to the
 * player's ChargedDashThrustController, once the base logic has run.
 */
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts the buffalo's charge. Its player's own client predicts it.</summary>
[Starts(SkillSubCategory.ChargedDashThrust)]
public sealed class ChargedDashThrustGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (PlayerObject.GetComponent<ChargedDashThrustController>() is { } thrust)
        {
            // Arguments go by position: Duration is the pawing, PreStun the hanging, Stun the
            // flight, PostStun the lying. Swapped tick counts would still compile.
            thrust.SetupAttack(new ChargedDashThrustProperties(
                Direction,
                TicksOf(NetworkDataType.Duration),
                TicksOf(NetworkDataType.PreStun),
                TicksOf(NetworkDataType.Stun),
                TicksOf(NetworkDataType.PostStun),
                Special.InputTick,
                Data.Get<float>(NetworkDataType.Range),
                Data.Get<float>(NetworkDataType.Speed),
                Data.Get<short>(NetworkDataType.Damage)));
        }
    }
}
