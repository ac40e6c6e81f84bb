using System.Numerics;
using Engine.Particles;
using Engine.Ui;

namespace Game.Platform.Tweens;

/// <summary>Settings of flying pictures: how they appear, turn, grow and move to a target.</summary>
public sealed partial class ParticleFlight
{
    [Field] public Vector2 StartSize { get; set; } = new(80, 80);
    [Field] public MinMaxCurve StartLife { get; set; } = 1;

    /// <summary>The initial angle in degrees. Two numbers stand for a random angle between them.</summary>
    [Field] public MinMaxCurve StartRotation { get; set; }

    /// <summary>Degrees by which a picture turns in each frame, over its life.</summary>
    [Field] public MinMaxCurve RotationOverLifeTime { get; set; }

    [Field] public MinMaxCurve ScaleOverLifeTime { get; set; } = 1;

    /// <summary>The covered share of the way to the target, over the flight.</summary>
    [Field] public MinMaxCurve MoveCurve { get; set; } = new(1, AnimationCurve.Rising);

    /// <summary>Distance of a picture from its straight way, over the flight, in canvas units.</summary>
    [Field] public MinMaxCurve MoveXOffset { get; set; }

    [Field] public MinMaxCurve MoveYOffset { get; set; }

    /// <summary>Seconds before a picture leaves for the target.</summary>
    [Field] public float DelayToTarget { get; set; }

    /// <summary>Creates a picture at the place of the owner.</summary>
    internal UITween_ParticleBehavior Spawn(UiBehaviour owner, SceneObject? template, Sprite? sprite, Vector2 scatter, float progress, float unit, List<UITween_ParticleBehavior> pool)
    {
        var made = template.Exists() ? template.Instantiate(owner.SceneObject) : RectTransform.Create("UI_Particle", owner.Transform).SceneObject;
        made.SetActive(true);
        var image = made.GetComponentInChildren<Image>();
        if (!image.Exists())
            image = made.AddComponent<Image>();

        (image.Sprite, image.RaycastTarget) = (sprite, false);
        var particle = made.AddComponent<UITween_ParticleBehavior>();
        var source = Runtime.Current.Random;
        made.Transform.Position = owner.Transform.Position + new Vector3(source.Between(-1f, 1f) * scatter.X, source.Between(-1f, 1f) * scatter.Y, 0) * unit;
        made.Transform.LocalEulerAngles = new Vector3(0, 0, source.Between(StartRotation.ConstantMin, StartRotation.ConstantMax));
        particle.StartParticle(StartLife.Evaluate(progress, particle.Pick), StartSize, image, pool);
        particle.StartAltTime(DelayToTarget);
        made.Transform.LocalScale = Vector3.One * ScaleOverLifeTime.Evaluate(0);
        return particle;
    }

    /// <summary>Moves a picture to its place in this frame. Returns true once it has reached its target.</summary>
    /// <param name="shake">Added to the offsets, in canvas units.</param>
    internal bool Move(UITween_ParticleBehavior particle, Vector3 target, Vector2 shake, CanvasSpace space)
    {
        var flown = particle.NormalAltTimer;
        var transform = particle.Transform;
        var offset = new Vector3(MoveXOffset.Evaluate(flown) + shake.X, MoveYOffset.Evaluate(flown) + shake.Y, 0);
        var place = Vector3.Lerp(particle.Origin, target, MoveCurve.Evaluate(flown, particle.Pick)) + offset * space.Unit;
        transform.Position = place;
        transform.LocalEulerAngles += new Vector3(0, 0, RotationOverLifeTime.Evaluate(particle.NormalTimer));
        transform.LocalScale = Vector3.One * ScaleOverLifeTime.Evaluate(particle.NormalTimer);
        return Vector3.Distance(place, target) < space.HitDistance;
    }
}

/// <summary>The length of a canvas unit in world units, and the distance from the target at which a picture has arrived.</summary>
internal readonly record struct CanvasSpace(float Unit, float HitDistance)
{
    private const float HitShare = 0.01f;

    public static CanvasSpace Of(Component element)
    {
        var canvas = element.GetComponentInParent<Canvas>(includeInactive: true);
        if (!canvas.Exists())
            return new CanvasSpace(1, 1);

        var unit = canvas.Transform.LossyScale.X;
        return new CanvasSpace(unit, canvas.RectTransform.Size.Y * unit * HitShare);
    }
}
