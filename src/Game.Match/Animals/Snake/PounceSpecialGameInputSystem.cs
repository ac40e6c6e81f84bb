/*
 * Starts the pounce in one of two callbacks, ExecuteLogic on the server and ExecutePosNotify
 * elsewhere, by passing the input's direction and tick with the skill's data to the player's
 * PounceSpecialController.
 */
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts the snake's special. Its player's own client predicts it.</summary>
[Starts(SkillSubCategory.Pounce)]
public sealed class PounceSpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (IsServer)
            Pounce();
    }

    public override void ExecutePosNotify()
    {
        // Exact opposite of the check in ExecuteLogic, so an instance that runs both callbacks
        // still starts the pounce only once.
        if (!IsServer)
            Pounce();
    }

    private void Pounce()
    {
        // A player object without this controller gets no pounce, and the input passes without an
        // error.
        if (PlayerObject.GetComponent<PounceSpecialController>() is { } pounce)
        {
            pounce.PerformAttack(new PounceProperties(
                Direction,
                Special.InputTick,
                Data.Get<float>(NetworkDataType.Range),
                Data.Get<float>(NetworkDataType.MinValue),
                Data.Get<float>(NetworkDataType.MaxValue),
                Data.Get<float>(NetworkDataType.Radius),
                Data.Get<short>(NetworkDataType.Damage),
                Data.Get<short>(NetworkDataType.EndDelay),
                Data.Get<short>(NetworkDataType.PoisonDamage),
                Data.Get<short>(NetworkDataType.PoisonDuration),
                Data.Get<byte>(NetworkDataType.Knockback)));
        }
    }
}
