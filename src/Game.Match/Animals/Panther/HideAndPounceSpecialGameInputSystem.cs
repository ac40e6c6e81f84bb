using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Starts the panther's special on the server, and on every client that sees it.</summary>
[Starts(SkillSubCategory.HideAndPounce)]
public sealed class HideAndPounceSpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (IsServer)
            Leap();
    }

    public override void ExecutePosNotify()
    {
        if (!IsServer)
            Leap();
    }

    private void Leap()
    {
        if (PlayerObject.GetComponent<HideAndPounceController>() is { } pounce)
            pounce.ExecuteSkill(Direction, Special.InputTick, Data);
    }
}
