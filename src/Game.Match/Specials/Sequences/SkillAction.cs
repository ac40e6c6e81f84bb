using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>An action that is finished after running once.</summary>
public abstract partial class SkillAction : ISkillElement
{
    public virtual void Initialize()
    {
    }

    public virtual bool ShouldExit() => true;

    public abstract bool Execute(SkillSequencer context, NetworkData parameters, int deltaTick);
}
