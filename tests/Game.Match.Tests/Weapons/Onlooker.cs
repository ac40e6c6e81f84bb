using System.Numerics;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

/// <summary>Records whether one side has shown a player's aim and shot.</summary>
internal sealed class Onlooker : Component, IShootable, IAimWeapon
{
    public bool SawAim { get; private set; }

    public bool SawShot { get; private set; }

    public void Forget() => (SawAim, SawShot) = (false, false);

    public void UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling) => SawAim = true;

    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId) => SawShot = true;
}
