using Game.Match.Effects;
using Game.Match.Input;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the macaw: it dances at the start of each song, and each song has its own effect.</summary>
public sealed partial class BlueMacawRenderer : CharacterRenderer, IPassiveSkill
{
    private const float SecondsToTakeWeapon = 1.3f;

    /// <summary>Effects of the songs in their order, drawn for a radius of one world unit.</summary>
    [Field] private PooledParticleSystem[] _songs = [];

    /// <summary>Effect at the end of the music.</summary>
    [Field] private PooledParticleSystem? _finish;

    /// <summary>Effect for an encore.</summary>
    [Field] private PooledParticleSystem? _encore;

    private MusicAuraController? _aura;
    private MusicAuraType _shownSong;
    private Tween _takesWeapon;

    /// <summary>Shows the present song. Polled, so that clients that see the macaw later show it as well.</summary>
    public override void UpdateLoop()
    {
        base.UpdateLoop();
        if (!_aura.Exists())
            _aura = GetComponentInParent<MusicAuraController>(includeInactive: true);

        Show(_aura.Exists() && !IsDead ? _aura.ActiveMusicAura : MusicAuraType.None);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        if (properties.IsPlayerDead || properties.Name?.EndsWith(nameof(MusicAuraType.None), StringComparison.Ordinal) == true)
            return;

        _takesWeapon.Kill();
        WeaponObj.SetActive(false);
        base.ShowSpecialAnim(properties);
        _takesWeapon = Tween.After(SecondsToTakeWeapon, () => WeaponObj.SetActive(true)).For(Transform);
    }

    public void OnStartPassiveSkillEffect() => _encore.Begin();

    public void OnStopPassiveSkillEffect()
    {
    }

    public override void OnDeath()
    {
        base.OnDeath();
        Show(MusicAuraType.None);
    }

    public override void ResetState()
    {
        base.ResetState();
        Show(MusicAuraType.None);
        _aura = null;
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);

    private void Show(MusicAuraType song)
    {
        if (song == _shownSong)
            return;

        EffectOf(_shownSong).End();
        _shownSong = song;
        var effect = EffectOf(song);
        if (!effect.Exists())
        {
            _finish.Begin();
            return;
        }

        effect.Transform.LocalScale = new(_aura!.Properties.Radius);
        effect.Play();
    }

    private PooledParticleSystem? EffectOf(MusicAuraType song) => song == MusicAuraType.None ? null : _songs[(int)song - 1];
}
