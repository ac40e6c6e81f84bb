using System.Numerics;
using Engine.Particles;
using Game.Match.Effects;
using Game.Platform.Assets;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Players;

/// <summary>The effects on one player. Each is created when it is first needed. Lasting effects fade together with the player.</summary>
internal sealed partial class PlayerEffects(PlayerRenderer player)
{
    [Dependency] private partial ContentAssets ContentAssets { get; }

    /// <summary>The cosine of the greatest angle between directions that share an effect, such as those of the pellets of one shot.</summary>
    private const float SameDirection = 0.8f;

    /// <summary>The effects that show where somebody dives, whose body is hidden.</summary>
    private static readonly string[] Bubbles = [EffectType.Snorkel.GetTemplateName(), EffectType.SnorkelFeedback.GetTemplateName(), EffectType.WaterSplash.GetTemplateName()];

    private readonly Dictionary<string, PooledParticleSystem?> _effects = [];

    /// <summary>The second copy of each effect that was shown twice at the same time.</summary>
    private readonly Dictionary<string, PooledParticleSystem?> _copies = [];

    private float _opacity = 1;
    private float _bubbleOpacity = 1;

    /// <summary>Whether an effect plays and was not stopped. One that only fades has to be started again.</summary>
    public bool IsPlaying(EffectType effect) =>
        _effects.GetValueOrDefault(effect.GetTemplateName()) is var shown && shown.Exists() && shown.IsPlaying && !shown.IsFading;

    /// <summary>Shows an effect for some seconds, or for its own duration.</summary>
    public PooledParticleSystem? Start(EffectType effect, float seconds = 0) => Play(effect.GetTemplateName(), seconds);

    /// <summary>Shows an effect at a position relative to the player. It does not rotate with the player.</summary>
    public void StartAt(EffectType effect, Vector3 place, float seconds = 0) => PlayAt(effect.GetTemplateName(), place, seconds);

    /// <summary>Shows an effect on the ground or on the water, also after the player has walked from one to the other.</summary>
    public void StartOnSurface(EffectType effect, float seconds = 0)
    {
        if (Find(effect.GetTemplateName()) is var shown && shown.Exists())
            shown.GetOrAddComponent<GTMSetWorldHeight>();

        StartAt(effect, Vector3.Zero, seconds);
    }

    /// <inheritdoc cref="StartAt"/>
    public void PlayAt(string effect, Vector3 place, float seconds = 0)
    {
        var shown = Find(effect);
        if (!shown.Exists())
            return;

        shown.Transform.LocalPosition = place;
        shown.GetOrAddComponent<FixedRotation>();
        Play(shown, seconds);
    }

    /// <summary>Shows a scaled effect, if needed in the colours for allies or enemies.</summary>
    public void StartScaled(EffectType effect, float scale, float seconds = 0, bool? isAlly = null)
    {
        var shown = Find(effect.GetTemplateName());
        if (!shown.Exists())
            return;

        Begin(shown, seconds);
        if (!shown.IsBusy)
            return;

        shown.SetInstanceScale(new Vector3(scale));
        if (isAlly is { } spares)
            shown.SetTeam(spares);

        // Only now, so that it fades from the team's colour, and returns to it.
        Fade(shown);
    }

    /// <summary>Shows an effect on a bone of the animal.</summary>
    public void StartOn(EffectType effect, Transform? bone)
    {
        var shown = Find(effect.GetTemplateName());
        if (!shown.Exists())
            return;

        if (bone.Exists())
            shown.Transform.SetParent(bone, keepWorldPose: false);

        Play(shown, seconds: 0);
    }

    /// <summary>Shows an effect at a position in the world. Two in a row are both visible.</summary>
    public void StartThere(EffectType effect, Vector3 place, Quaternion rotation, float scale = 1)
    {
        var first = Find(effect.GetTemplateName());
        var shown = first.Exists() && first.IsBusy ? Find(effect.GetTemplateName(), _copies) : first;
        if (!shown.Exists())
            return;

        shown.Play(place, rotation);
        if (shown.IsBusy)
            shown.SetInstanceScale(new Vector3(scale));
    }

    /// <summary>
    /// Shows an effect that faces a direction in the world, also if the player turns round. Two directions are visible at the same time: a second
    /// hit must not turn the signs of the first.
    /// </summary>
    public void PlayTowards(string effect, Vector3 direction)
    {
        var shown = Find(effect);
        if (shown.Exists() && shown.IsBusy && Vector3.Dot(shown.Transform.Forward, direction.ToDirection()) < SameDirection)
            shown = Find(effect, _copies);
        if (!shown.Exists())
            return;

        if (direction != Vector3.Zero)
            shown.SceneObject.GetOrAddComponent<FixedRotation>().Kept = Rotation.Look(direction, Vector3.UnitY);

        shown.Play();
    }

    public PooledParticleSystem? Play(string effect, float seconds = 0)
    {
        var shown = Find(effect);
        if (shown.Exists())
            Play(shown, seconds);

        return shown;
    }

    public void Stop(EffectType effect, StopBehavior behavior = StopBehavior.StopEmitting, float delay = 0) => Stop(effect.GetTemplateName(), behavior, delay);

    public void Stop(string name, StopBehavior behavior = StopBehavior.StopEmitting, float delay = 0)
    {
        if (_effects.GetValueOrDefault(name) is var first && first.Exists())
            first.Stop(behavior, delay);
        if (_copies.GetValueOrDefault(name) is var second && second.Exists())
            second.Stop(behavior, delay);
    }

    public void StopAll()
    {
        foreach (var shown in _effects.Values.Concat(_copies.Values))
        {
            if (shown.Exists())
                shown.Stop();
        }
    }

    /// <summary>Moves the effects from the animal's bones back to the player, before the animal is removed.</summary>
    public void Release()
    {
        foreach (var shown in _effects.Values)
        {
            if (shown.Exists())
                shown.Transform.SetParent(player.Transform, keepWorldPose: false);
        }
    }

    /// <param name="opacity">The opacity of the animal.</param>
    /// <param name="bubbleOpacity">The opacity that it would have if it did not dive.</param>
    public void UpdateOpacity(float opacity, float bubbleOpacity)
    {
        if (_opacity == opacity && _bubbleOpacity == bubbleOpacity)
            return;

        (_opacity, _bubbleOpacity) = (opacity, bubbleOpacity);
        foreach (var shown in _effects.Values.Concat(_copies.Values))
        {
            if (shown.Exists())
                shown.UpdateOpacity(OpacityOf(shown));
        }
    }

    private void Play(PooledParticleSystem shown, float seconds)
    {
        Begin(shown, seconds);
        Fade(shown);
    }

    private static void Begin(PooledParticleSystem shown, float seconds)
    {
        if (seconds > 0)
            shown.Play(seconds);
        else
            shown.Play();
    }

    private void Fade(PooledParticleSystem shown)
    {
        if (OpacityOf(shown) is < 1 and var opacity)
            shown.UpdateOpacity(opacity);
    }

    private float OpacityOf(PooledParticleSystem shown) => Bubbles.Contains(shown.Name) ? _bubbleOpacity : _opacity;

    /// <summary>Finds or creates an effect; null for types without a visible effect.</summary>
    private PooledParticleSystem? Find(string template, Dictionary<string, PooledParticleSystem?>? among = null)
    {
        among ??= _effects;
        if (among.TryGetValue(template, out var shown))
            return shown;

        var effect = ContentAssets.LoadAsset<ParticleSystem>(template, cacheAsset: true);
        if (effect.Exists())
        {
            shown = new SceneObject(template, player.SceneObject).AddComponent<PooledParticleSystem>();
            shown.Template = effect;

            // Rings lie on the ground, and on the water around a swimmer. The rest of their effect stays above them.
            if (effect.GetComponentsInChildren<ParticleSystemRenderer>(includeInactive: true).Any(static part => part.RenderMode == ParticleRenderMode.HorizontalBillboard))
                shown.AddComponent<GTMSetWorldHeight>();
        }

        among.Add(template, shown);
        return shown;
    }
}
