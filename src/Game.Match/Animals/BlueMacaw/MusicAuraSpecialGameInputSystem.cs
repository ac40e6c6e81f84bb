using System.Numerics;
using Game.Match.Input;
using Game.Match.Items;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts a song of the macaw or changes to another one. A change has no cooldown.</summary>
[Starts(SkillSubCategory.MusicAura)]
public sealed class MusicAuraSpecialGameInputSystem : SpecialGameInputSystem, ICarriesOut<MusicAuraSpecialGameInput>
{
    private MusicAuraType _song;
    private bool _isChange;

    private MusicAuraController? Aura => PlayerObject.Exists() ? PlayerObject.GetComponent<MusicAuraController>() : null;

    private bool IsPlaying => Aura is { IsActive: true };

    /// <summary>A change that arrives after the end of the music has cost its client no use that the server could return.</summary>
    public override bool SpendsUse => Aura is not { HasJustEnded: true };

    /// <summary>Returns the song for a direction. Each has a third of the circle: speed to the right, healing down, damage to the left.</summary>
    public static MusicAuraType SongTowards(Vector2 direction) => MathF.Atan2(direction.Y, direction.X) switch
    {
        > -MathF.PI / 6 and < MathF.PI / 2 => MusicAuraType.Speed,
        > -MathF.PI * 5 / 6 and < -MathF.PI / 6 => MusicAuraType.Heal,
        _ => MusicAuraType.Damage,
    };

    public override bool PreValidate(out NetworkErrorType error) => base.PreValidate(out error) || Continues(out error);

    /// <summary>A change that comes too late does not start the music again, because it has cost no use.</summary>
    public override bool Validate(out NetworkErrorType error) => _isChange ? Continues(out error) : base.Validate(out error) || Continues(out error);

    public override void PreExecute()
    {
        _isChange = IsPlaying;
        if (!_isChange)
            base.PreExecute();
    }

    public override void Fail()
    {
        if (!_isChange)
            base.Fail();
    }

    public override void ExecuteLogic()
    {
        var aura = Aura;
        if (!IsServer || !aura.Exists())
            return;

        if (PlayerObject.GetComponent<ShowStopperPrimalInstinct>() is { IsActive: true } show)
        {
            show.SelectMusicAura(_song);
            return;
        }

        if (aura.IsActive)
        {
            aura.SetMusicAura(_song);
            return;
        }

        base.ExecuteLogic();
        aura.Play(Skill, _song);
    }

    public override void Setup(SpecialGameInput input)
    {
        base.Setup(input);
        (_song, _isChange) = (SongTowards(input.MoveDir), false);
    }

    public void Setup(MusicAuraSpecialGameInput input)
    {
        base.Setup(input.Special);
        (_song, _isChange) = (input.Type, false);
    }

    private bool Continues(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return IsPlaying && !Health.IsDead();
    }
}
