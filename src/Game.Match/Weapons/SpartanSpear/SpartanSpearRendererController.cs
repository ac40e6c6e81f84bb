using System.Numerics;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>Lets each wave of spears shoot up and sink again.</summary>
[Shows<SpartanSpearController>(FadingSeconds = 0.6f)]
[Reusable]
public sealed partial class SpartanSpearRendererController : Behaviour, IWave
{
    [Dependency] private partial GameCore Core { get; }

    /// <summary>The room that one spear takes in its row.</summary>
    private const float Spacing = 0.75f;

    private SpartanSpearController _spear = null!;

    public void OnWave(int wave)
    {
        AttackSound.Play(_spear.Properties.PlayerNetId, SkillCategory.Spear, SoundType.SkillActivate, SceneObject);
        var (center, radius) = _spear.GetWave(wave);
        var across = Vector3.Cross(Vector3.UnitY, _spear.Properties.Direction);
        var count = Math.Max((int)MathF.Round(radius * 2 / Spacing), 1);
        for (var i = 0; i < count; i++)
        {
            var shown = Core.SceneObjectFactory.Instantiate<SpartanSpearRenderer>(Transform);
            shown.Setup(center + across * ((i + 0.5f) / count * 2 - 1) * radius, i * 0.37f);
        }
    }

    protected override void Awake() => _spear = GetComponent<SpartanSpearController>()!;
}
