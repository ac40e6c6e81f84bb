using System.Numerics;
using Game.Match.Health;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

/// <summary>Records whether one side has shown a player's aim and shot, and the hits on the player.</summary>
internal sealed class Onlooker : Component, IShootable, IAimWeapon, IHit
{
    public bool SawAim { get; private set; }

    public bool SawShot { get; private set; }

    public bool SawHit { get; private set; }

    public void Forget() => (SawAim, SawShot, SawHit) = (false, false, false);

    public void UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling) => SawAim = true;

    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId) => SawShot = true;

    public void OnReceiveHit(HitData hit) => SawHit = true;
}
