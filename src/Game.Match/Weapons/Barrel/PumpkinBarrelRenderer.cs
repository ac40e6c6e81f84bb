/*
 * Holds several prepared sets of pieces and shows one of them when the pumpkin breaks. Awake hides
 * them all and picks the set by a shared count, so the choice is made long before
 * PlayExplosionAnimation uses it. That method starts the animation and the FadeOut routine, which
 * removes the shadow, fades the pieces and finally deactivates them.
 */
using Engine.Animation;
using Engine.Rendering;

namespace Game.Match.Weapons;

/// <summary>Breaks a pumpkin into pieces, which remain for a moment and fade. Each pumpkin breaks in another way than the previous one.</summary>
public sealed partial class PumpkinBarrelRenderer : Behaviour
{
    [Dependency] private static partial LayerNames LayerNames { get; }
    [Dependency] private static partial Turns Taken { get; }

    /// <summary>
    /// Holds the opacity, despite its name: 1 shows the pieces in full and 0 hides them.
    /// </summary>
    private static readonly int Concealment = ShaderProperty.ToId("_Concealment");

    /// <summary>The pieces for each way to break.</summary>
    [Field] private SceneObject[] _explosionObjects = [];

    [Field] private string _explodeTriggerParam = "Explode";

    /// <summary>Real seconds until the shadow disappears. The following times are in real seconds, too.</summary>
    [Field] private float _delayToDeactivateShadow = 0.5f;
    [Field] private float _delayToAnimateFadeout = 1;
    [Field] private float _fadeoutAnimationDurationInSeconds = 1;

    private readonly MaterialPropertyBlock _block = new();
    private SceneObject? _explosionObject;

    [Handler]
    public void PlayExplosionAnimation()
    {
        if (!_explosionObject.Exists())
            return;

        _explosionObject.SetActive(true);
        if (_explosionObject.GetComponentInChildren<Animator>() is { } animator)
            animator.SetTrigger(_explodeTriggerParam);

        StartRoutine(FadeOut(_explosionObject));
    }

    protected override void Awake()
    {
        foreach (var way in _explosionObjects)
            way.SetActive(false);

        // With three sets, counts of 0, 1, 2 and 3 choose the sets 0, 1, 2 and 0. Without sets the
        // field stays null, and the explosion does nothing.
        if (_explosionObjects.Length > 0)
            _explosionObject = _explosionObjects[Taken.Count++ % _explosionObjects.Length];
    }

    private IEnumerable<Wait> FadeOut(SceneObject pieces)
    {
        var shadow = FindShadow(pieces.Transform);
        var renderers = pieces.GetComponentsInChildren<MeshRenderer>(includeInactive: true);
        // With the default values the fade starts after 1 second and ends after 2.
        var end = _delayToAnimateFadeout + _fadeoutAnimationDurationInSeconds;
        // Unscaled time keeps the length of the fade the same when the game runs slower or faster.
        for (var time = 0f; time < end; time += Runtime.Current.Time.UnscaledDelta)
        {
            // If this delay is longer than the whole routine, the shadow disappears together with
            // the pieces.
            if (time >= _delayToDeactivateShadow && shadow.Exists())
                shadow.SetActive(false);

            // With the default values, 1.5 seconds give 0.5. Before the fade the result is above 1
            // and is capped below. A duration of 0 would divide by zero, so the pieces then stay
            // at 1 and vanish at the end.
            var left = _fadeoutAnimationDurationInSeconds > 0 ? (end - time) / _fadeoutAnimationDurationInSeconds : 1;
            foreach (var renderer in renderers)
            {
                renderer.GetPropertyBlock(_block);
                _block.SetFloat(Concealment, MathF.Min(left, 1));
                renderer.SetPropertyBlock(_block);
            }

            yield return Wait.NextFrame;
        }

        pieces.SetActive(false);
    }

    /// <summary>
    /// Searches depth first, beginning with the given object itself, and returns the first one in
    /// the shadow layer, or null.
    /// </summary>
    private static SceneObject? FindShadow(Transform above)
    {
        if (above.SceneObject.Layer == LayerNames.Find("Shadow"))
            return above.SceneObject;

        for (var i = 0; i < above.ChildCount; i++)
        {
            var found = FindShadow(above.GetChild(i));
            if (found.Exists())
                return found;
        }

        return null;
    }

    /// <summary>Counts the broken pumpkins of this program.</summary>
    private sealed class Turns
    {
        /// <summary>
        /// Rises when a pumpkin awakes, so one that never breaks takes a turn, too.
        /// </summary>
        public int Count { get; set; }
    }
}
