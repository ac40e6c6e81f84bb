/*
 * Grants a speed boost when the special ends, scaled by the share of its duration that elapsed
 * between SkillStarted and SkillEnd.
 */
using Game.Match.Effects;
using Game.Match.Input;
using Game.Match.Instincts;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Makes the player faster after their special. The boost lasts longer the more of the special was used.</summary>
public sealed partial class SpeedBoostOnSkillEndPrimalInstinct : PrimalInstinct, IActiveSkillProgress
{
    [Field] private float _duration = 2;
    [Field] private int _speedUpTier = 6;

    private int _startTick;

    public void SkillStarted(SceneObject user, SkillProfile skillProfile, SpecialGameInput? activeInput) => _startTick = Tick;

    public void SkillEnd(SceneObject user, SkillProfile? skillProfile, string reason)
    {
        if (!IsEnabled || !IsServer)
            return;

        // Without a positive duration this is 1 tick, which also keeps the division below valid.
        var all = skillProfile != null && skillProfile.SkillData.TryGet(NetworkDataType.Duration, out short milliseconds) ? Math.Max(1, ToTicks(milliseconds)) : 1;
        // The share is capped at 1. With the default 2 seconds, ending a 3000 ms special after
        // 1500 ms gives about 1 second.
        var ticks = (int)(MathF.Min((Tick - _startTick) / (float)all, 1) * ToTicksFromSeconds(_duration));
        if (ticks > 0)
            Affect(SceneObject, SpeedUp, _speedUpTier, ticks, EffectType.PrimalSpeed);
    }
}
