using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>What one step of a skill sequence does.</summary>
public interface ISkillElement : IContentRecord
{
    /// <summary>Runs when the step begins.</summary>
    void Initialize();

    /// <summary>Asked after each execution.</summary>
    bool ShouldExit();

    /// <summary>Runs once a frame while the step lasts; false when something that it needs is missing.</summary>
    bool Execute(SkillSequencer context, NetworkData parameters, int deltaTick);
}
