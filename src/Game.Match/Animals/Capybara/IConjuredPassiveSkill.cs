using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows a passive skill that its player has to wait for.</summary>
public interface IConjuredPassiveSkill : IPassiveSkill
{
    void OnStartConjuringPassiveSkillEffect();

    void OnStopConjuringPassiveSkillEffect();
}
