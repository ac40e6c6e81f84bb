using Game.Match.Health;
using Game.Match.Items;

namespace Game.Match.Tests.Health;

/// <summary>Records the events of health and damage on its object. It can also dodge or use a kit if the test wants it.</summary>
public sealed partial class Diary : Behaviour, IHealth, IAttacker, IGround, IUseKitBeforeDie, IDodgeable, IDodge
{
    public List<string> Heard { get; } = [];

    public bool Dodges { get; set; }

    public float EffectivenessPercentage => 0.5f;

    /// <summary>Returns the events since the last call.</summary>
    public string Read()
    {
        var heard = string.Join(", ", Heard);
        Heard.Clear();
        return heard;
    }

    public bool CanDodge() => Dodges;

    public void OnDodge() => Heard.Add("dodged");

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin) => Heard.Add($"lost {damage}+{shield}");

    public void OnAddedShield() => Heard.Add("shield");

    public void OnHealed(ChangeHealthOrigin origin) => Heard.Add("healed");

    public void OnRevive() => Heard.Add("revived");

    public void OnGround(SceneObject? attacker) => Heard.Add("down");

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon) => Heard.Add($"died of {killerWeapon}");

    public void OnRespawn() => Heard.Add("respawned");

    public void OnCauseDamage(AttackerCauseDamageData data) => Heard.Add($"hurt {data.FinalDamage}/{data.DamageWithoutLevelDifference}");

    public void GroundPlayer(SceneObject player) => Heard.Add("felled");
}
