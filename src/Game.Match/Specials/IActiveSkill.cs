using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>A special that its input starts without knowing more of it.</summary>
public interface IActiveSkill
{
    /// <summary>Starts the special itself.</summary>
    void ServerExecute(SkillProfile skill, SpecialGameInputSystem activeInput);

    /// <summary>Starts what this program shows of it.</summary>
    void ClientExecute(SkillProfile skill, SpecialGameInputSystem activeInput);
}
