using Game.Match.Input;
using Game.Match.Instincts;
using Game.Match.Simulation;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>After an encore, lets the macaw play all songs at once for some time.</summary>
public sealed partial class ShowStopperPrimalInstinct : PrimalInstinct, IPassiveSkill, IGameFixedUpdateObserver
{
    [Field] private float _duration = 3;

    private MusicAuraType _selectedAura;
    private int _endTick;

    public bool IsActive { get; private set; }

    /// <summary>A second encore extends the time, but does not change the song that follows.</summary>
    public void OnStartPassiveSkillEffect()
    {
        if (!IsServer || !IsEnabled || GetComponent<MusicAuraController>() is not { } music)
            return;

        if (!IsActive)
            _selectedAura = music.ActiveMusicAura;

        (IsActive, _endTick) = (true, Tick + ToTicksFromSeconds(_duration));
        music.SetMusicAura(MusicAuraType.All);
    }

    public void OnStopPassiveSkillEffect()
    {
    }

    /// <summary>Sets the song that follows.</summary>
    public void SelectMusicAura(MusicAuraType selected) => _selectedAura = selected;

    public void FixedUpdateLoop()
    {
        if (!IsServer || !IsActive || Tick < _endTick)
            return;

        IsActive = false;
        GetComponent<MusicAuraController>()!.SetMusicAura(_selectedAura);
    }
}
