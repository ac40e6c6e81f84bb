using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts a special that needs no further input, on every client that sees it.</summary>
[Starts(SkillSubCategory.Dash)]
public sealed class DashSpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        TurnToAim();
        if (IsServer && PlayerObject.GetComponent<IActiveSkill>() is { } special)
            special.ServerExecute(Skill, this);
    }

    public override void ExecutePosNotify()
    {
        TurnToAim();
        if (IsClient && PlayerObject.GetComponent<IActiveSkill>() is { } special)
            special.ClientExecute(Skill, this);
    }
}
