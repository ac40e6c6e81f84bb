using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>A special that a generic input system starts.</summary>
public interface IActiveSkill
{
    /// <summary>Starts the special on the server.</summary>
    void ServerExecute(SkillProfile skill, SpecialGameInputSystem activeInput);

    /// <summary>Starts the special's effects on a client.</summary>
    void ClientExecute(SkillProfile skill, SpecialGameInputSystem activeInput);
}
