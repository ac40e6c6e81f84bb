/*
 * Lends its Configuration to characters with a VisibilityController for as long as they are
 * inside. Start hooks OnBiomeEnter and OnBiomeExit to the collision trigger of its own object,
 * which it adds if there is none. Removal goes by Configuration.Id alone, so the Id must not
 * change while a character is inside.
 */
using Game.Match.Arena;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Visibility;

/// <summary>A bush, a house or another place that hides the characters inside.</summary>
public sealed partial class VisibilityInjectorController : Behaviour, IBiomeTrigger
{
    /// <summary>The rules of the hiding place.</summary>
    [Field] public VisibilityConfig Configuration { get; set; } = null!;

    private CollisionTriggerController _collisionTrigger = null!;

    public void OnBiomeEnter(SceneObject sceneObject)
    {
        if (sceneObject.GetComponent<VisibilityController>() is { } visibility)
            visibility.InjectConfiguration(Configuration);
    }

    public void OnBiomeExit(SceneObject sceneObject)
    {
        if (sceneObject.GetComponent<VisibilityController>() is { } visibility)
            visibility.RemoveConfiguration(Configuration.Id);
    }

    protected override void Start()
    {
        _collisionTrigger = SceneObject.GetOrAddComponent<CollisionTriggerController>();
        _collisionTrigger.OnCollisionTriggerEnter += OnBiomeEnter;
        _collisionTrigger.OnCollisionTriggerExit += OnBiomeExit;
    }

    protected override void OnDestroy()
    {
        // The trigger is still null if Start has not run. Otherwise whoever is inside leaves now,
        // and does not keep the configuration of a destroyed hiding place.
        if (_collisionTrigger.Exists())
        {
            foreach (var (_, collider) in _collisionTrigger.GetAllInsideColliders(-1))
                OnBiomeExit(collider.SceneObject);
        }

        base.OnDestroy();
    }
}
