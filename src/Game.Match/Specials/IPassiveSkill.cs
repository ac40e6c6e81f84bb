namespace Game.Match.Specials;

/// <summary>Shows that its player's passive skill has an effect.</summary>
public interface IPassiveSkill
{
    void OnStartPassiveSkillEffect();

    void OnStopPassiveSkillEffect();
}
