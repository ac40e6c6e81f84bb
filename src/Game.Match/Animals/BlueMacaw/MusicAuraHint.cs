/*
 * Draws the aim hint for the song that the aim direction selects. It asks the input system's own
 * SongTowards, so the hint and the song that starts agree, then shows that song's whole sector and
 * a coloured circle with the skill's radius.
 */
using System.Numerics;
using Game.Match.Input;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Aim hint that shows which song a direction selects, and its range.</summary>
[AimsSpecial(SkillSubCategory.MusicAura)]
public sealed partial class MusicAuraHint : SkillHint
{
    private const float SectorAngle = 120;
    private const float DialRadius = 1.9f;

    private static readonly Color Healing = new(0.45f, 0.95f, 0.5f, 0.9f);
    private static readonly Color Speed = new(0.3f, 0.75f, 1, 0.9f);
    private static readonly Color Damage = new(1, 0.32f, 0.45f, 0.9f);

    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        var (color, degrees) = MusicAuraSpecialGameInputSystem.SongTowards(skill.Aim.Direction) switch
        {
            MusicAuraType.Heal => (Healing, -90),
            MusicAuraType.Speed => (Speed, 30),
            _ => (Damage, 150),
        };
        // Snaps the aim to the middle of the song's third: Speed covers -30 to 90 degrees, so its
        // middle is 30 and the vector about (0.87, 0.5).
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        var towards = new SkillHintProperties(new Vector2(cos, sin), skill.Aim.IsCancelling, skill.Aim.CanUse, skill.Aim.SkillUsageStyle);
        ground.ShowSector(skill with { Aim = towards }, DialRadius, SectorAngle, obstacles: 0);
        ground.ShowCircle(Vector3.Zero, skill.Radius, color: color);
    }
}
