using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>The action of one step in a skill sequence.</summary>
public interface ISkillElement : IContentRecord
{
    /// <summary>Called when the step begins.</summary>
    void Initialize();

    /// <summary>Whether the step is finished; checked after each execution.</summary>
    bool ShouldExit();

    /// <summary>Runs once in each frame of the step; false when a required object is missing.</summary>
    bool Execute(SkillSequencer context, NetworkData parameters, int deltaTick);
}
