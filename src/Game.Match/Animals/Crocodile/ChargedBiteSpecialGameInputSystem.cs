/*
 * Passes the special's direction and input tick, with four values from the skill data, to
 * ChargedBiteController.SetupAttack. There is no IsServer check, because the predicting client has
 * to start the lunge too. Without the controller, only the base logic runs.
 */
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>Starts the crocodile's lunge. Its player's own client predicts it.</summary>
[Starts(SkillSubCategory.ChargedBite)]
public sealed class ChargedBiteSpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (PlayerObject.GetComponent<ChargedBiteController>() is not { } bite)
            return;

        var data = Skill.SkillData;
        bite.SetupAttack(
            Special.MoveDir.ToVector3(),
            Special.InputTick,
            data.Get<float>(NetworkDataType.Speed),
            data.Get<float>(NetworkDataType.Range),
            data.Get<short>(NetworkDataType.Damage),
            data.Get<short>(NetworkDataType.Stun));
    }
}
