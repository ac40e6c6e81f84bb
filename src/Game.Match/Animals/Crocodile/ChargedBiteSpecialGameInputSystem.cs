using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>Lets the crocodile bite; its player's own program lunges ahead of the server.</summary>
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
