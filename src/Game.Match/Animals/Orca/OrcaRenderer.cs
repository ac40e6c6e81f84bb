using System.Numerics;
using Game.Match.Effects;
using Game.Match.Instincts;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the orca: while it sings, a circle on the ground shows the reach of the song.</summary>
public sealed partial class OrcaRenderer : CharacterRenderer, IPrimalRenderer
{
    /// <summary>Skill from which the circles take their radius.</summary>
    [Field] private SkillObject _activeSkill = null!;

    [Field] private PooledParticleSystem? _activeCircleEnemy;
    [Field] private PooledParticleSystem? _activeCircleAlly;
    [Field] private PooledParticleSystem? _primalVfx;

    /// <summary>Wave that follows the orca out of the water.</summary>
    [Field] private PooledParticleSystem? _passiveVfx;

    /// <summary>Seconds for which the orca holds no weapon after the song has begun.</summary>
    [Field] private float _startUpTime = 0.5f;

    private PooledParticleSystem? _activeCircle;
    private bool _isSameTeam;

    public override void SetPlayerColors(PlayerSide side)
    {
        base.SetPlayerColors(side);
        _isSameTeam = side.IsSameTeam || side.IsHolder;
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        EndSong();
        ResetTrigger(EndSpecialTrigger);
        ShowSpecialStep(0);
        _activeCircle = _isSameTeam ? _activeCircleAlly : _activeCircleEnemy;
        _activeCircle.Begin();
        if (properties.IsPrimal)
            _primalVfx.Begin();

        Weapons.EmptyHands(true);
        Weapons.FillHands(_startUpTime);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        SetTrigger(EndSpecialTrigger);
        EndSong();
    }

    public override void ShowPassiveAnim(SpecialProperties properties) => _passiveVfx.Begin();

    public override void ShowDizzyAnim()
    {
        base.ShowDizzyAnim();
        EndSong();
    }

    public override void OnDeath()
    {
        base.OnDeath();
        EndSong();
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        var radius = _activeSkill.GetNetworkDataValue(NetworkDataType.Radius, SkillRarity.None);
        foreach (var circle in new[] { _activeCircleAlly, _activeCircleEnemy })
        {
            if (circle.Exists())
                circle.Transform.LocalScale = new Vector3(radius);
        }
    }

    private void EndSong()
    {
        _activeCircle.End();
        _activeCircle = null;
        _primalVfx.End();
    }
}
