using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Component that shows a passive skill with a preparation time.</summary>
public interface IConjuredPassiveSkill : IPassiveSkill
{
    void OnStartConjuringPassiveSkillEffect();

    void OnStopConjuringPassiveSkillEffect();
}
