namespace Game.Match.Specials;

/// <summary>Shows the effects of its player's passive skill.</summary>
public interface IPassiveSkill
{
    void OnStartPassiveSkillEffect();

    void OnStopPassiveSkillEffect();
}
