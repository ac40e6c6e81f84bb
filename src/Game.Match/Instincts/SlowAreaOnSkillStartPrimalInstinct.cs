/*
 * Slows the enemies from FindEnemies on the server when a skill starts, then shows the pulse, with
 * one cooldown between pulses and a separate end tick for each enemy's slow.
 */
using Game.Match.Effects;
using Game.Match.Input;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Instincts;

/// <summary>Slows enemies down when its owner's special starts.</summary>
public sealed partial class SlowAreaOnSkillStartPrimalInstinct : PulsePrimalInstinct, IActiveSkillProgress
{
    [Field] private int _slowTier = -10;
    [Field] private float _slowDurationInSeconds = 2;
    [Field] private float _slowCooldownInSeconds = 4;

    private readonly Dictionary<uint, int> _slowUntil = [];
    private int _nextTick;

    public void SkillStarted(SceneObject user, SkillProfile skillProfile, SpecialGameInput? activeInput)
    {
        if (!IsEnabled || !IsServer || Tick < _nextTick)
            return;

        // Set before the search, so a pulse that finds nobody also uses up the cooldown.
        _nextTick = Tick + ToTicksFromSeconds(_slowCooldownInSeconds);
        var ticks = ToTicksFromSeconds(_slowDurationInSeconds);
        foreach (var player in FindEnemies())
        {
            // Skips only when the slow outlasts the cooldown; with 2 and 4 seconds it is over by
            // the next pulse. An enemy without an entry gives 0.
            if (Tick < _slowUntil.GetValueOrDefault(player.NetId))
                continue;

            _slowUntil[player.NetId] = Tick + ticks;
            Affect(player.SceneObject, SlowDown, _slowTier, ticks, EffectType.SlowStatus);
        }

        Show();
    }

    public void SkillEnd(SceneObject user, SkillProfile? skillProfile, string reason)
    {
    }
}
