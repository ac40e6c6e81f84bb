using Game.Match.Input;
using Game.Match.Instincts;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Primal instinct of the tiger: an automatic attack during the boost makes the boost last longer.</summary>
public sealed partial class TigerSpeedBoostPrimalInstinct : PrimalInstinct, IActiveSkillProgress, IPassiveServer
{
    [Field] private float _extraDurationInSeconds = 2;

    private bool _canExtend;

    public void SkillStarted(SceneObject user, SkillProfile skillProfile, SpecialGameInput? activeInput) => _canExtend = true;

    public void SkillEnd(SceneObject user, SkillProfile? skillProfile, string reason)
    {
        _canExtend = false;
        if (IsServer && IsEnabled)
            RpcEndEffect();
    }

    /// <summary>Only the first attack of each boost counts.</summary>
    public void OnPassiveUsed(SkillSubCategory passive)
    {
        if (!IsServer || !IsEnabled || !_canExtend || passive != SkillSubCategory.AutoAttack)
            return;

        _canExtend = false;
        GetComponent<SpeedBoostNetworkController>()!.ExtendBoostDuration(MathF.Round(_extraDurationInSeconds * GameConstants.TicksPerSecond));
        RpcStartEffect();
    }
}
