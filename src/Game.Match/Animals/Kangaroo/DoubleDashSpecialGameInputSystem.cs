/*
 * Rebuilds the dash properties from the current special on each read and hands them to two
 * components: the logic side uses a controller already on the player, while the pre-notify side
 * adds a renderer controller itself.
 */
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts the kangaroo's two dashes.</summary>
[Starts(SkillSubCategory.DoubleDash)]
public sealed class DoubleDashSpecialGameInputSystem : SpecialGameInputSystem
{
    private DoubleDashProperties Properties =>
        new(PlayerNetId, (short)TicksOf(NetworkDataType.Duration), Special.MoveDir, Data.Get<float>(NetworkDataType.Dash), Special.InputTick);

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        // Without that controller only the base logic runs.
        if (PlayerObject.GetComponent<DoubleDashController>() is { } dash)
            dash.Setup(Properties);
    }

    public override void ExecutePreNotify() => PlayerObject.AddComponent<DoubleDashRendererController>().Setup(Properties);
}
