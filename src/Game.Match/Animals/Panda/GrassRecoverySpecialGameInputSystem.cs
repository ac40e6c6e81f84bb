/*
 * Adds a GrassRecoveryController to the panda, which holds it still and heals it once the meal is
 * over, while the server also records a bite at the panda's position.
 */
using Game.Match.Arena;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>Starts the panda's special: it eats the bush that it stands in. Its player's own client predicts it.</summary>
[Starts(SkillSubCategory.GrassRecoverySpecial)]
public sealed class GrassRecoverySpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        var data = Skill.SkillData;
        // The meal is counted from the tick of the input, not the current one, so an input that
        // runs late still ends at InputTick plus the duration.
        PlayerObject.AddComponent<GrassRecoveryController>().Setup(
            Special.InputTick, GameCore.ToTicks(data.Get<short>(NetworkDataType.Duration)), data.Get<short>(NetworkDataType.Heal));
        if (!IsServer)
            return;

        foreach (var bites in Runtime.Current.Scenes.FindAll<GrassBiteController>())
            bites.AddBite(PlayerObject.Transform.Position.ToVector2());
    }

    public override void ExecutePosNotify() => ShowSpecial(new SpecialProperties("EatGrass"));
}
