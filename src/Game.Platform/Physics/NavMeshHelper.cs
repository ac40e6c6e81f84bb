/*
 * Builds proxy meshes for the navigation under NavMeshs when enabled, and destroys them when
 * disabled. OnEnable picks the solid, active colliders on the chosen layers and passes each to
 * AddProxy once per size. AddProxy selects a template by the collider's shape and computes its
 * scale, and Place puts the copy at the collider's pose.
 */
using System.Numerics;
using Engine.Physics;
using Game.Platform.Collections;
using Game.Platform.Ui;

namespace Game.Platform.Physics;

/// <summary>Provides the solid colliders of the loaded scenes to the navigation as simple meshes, in ten nested sizes.</summary>
public sealed partial class NavMeshHelper : Component
{
    private const int SizesToTry = 10;

    [Field] public SceneObject Cube { get; set; } = null!;
    [Field] public SceneObject Sphere { get; set; } = null!;
    [Field] public SceneObject Capsule { get; set; } = null!;
    [Field] public SceneObject NavMeshs { get; set; } = null!;
    [Field] public LayerMask CollisionLayers { get; set; }

    protected override void OnEnable()
    {
        // Existing children count as finished proxies, so a second set is not added.
        if (NavMeshs.Transform.ChildCount > 0)
            return;

        var colliders = Runtime.Current.Scenes.FindAll<Collider>();
        for (var size = SizesToTry; size > 0; size--)
        {
            foreach (var collider in colliders)
            {
                // The cast prevents integer division, which would give 0 for sizes below 10. The
                // factors run from 1.0 down to 0.1.
                if (!collider.IsTrigger && collider.IsActiveAndEnabled && CollisionLayers.Contains(collider.Layer))
                    AddProxy(collider, size / (float)SizesToTry);
            }
        }
    }

    protected override void OnDisable()
    {
        // DestroyNow has to detach the child at once, because the loop ends only when the count
        // reaches 0.
        while (NavMeshs.Exists() && NavMeshs.Transform.ChildCount > 0)
            NavMeshs.Transform.GetChild(0).SceneObject.DestroyNow();
    }

    private void AddProxy(Collider collider, float globalScale)
    {
        var scale = collider.Transform.LossyScale;
        // Colliders of other shapes get no proxy.
        switch (collider)
        {
            case BoxCollider box:
                Place(Cube, collider, scale * box.Size * globalScale);
                break;
            case SphereCollider sphere:
                // The largest axis sets the diameter: radius 0.5 at scale (1, 2, 1) gives 2.
                Place(Sphere, collider, new Vector3(2 * sphere.Radius * Math.Max(scale.X, Math.Max(scale.Y, scale.Z)) * globalScale));
                break;
            case CapsuleCollider capsule:
                var width = 2 * capsule.Radius * Math.Max(scale.X, scale.Z) * globalScale;
                // A capsule is at least as high as its diameter. Radius 0.5 and height 2 at scale
                // 1 give a width of 1 and a vertical scale of 1.
                var height = Math.Max(capsule.Height, 2 * capsule.Radius) * scale.Y * 0.5f * globalScale;
                Place(Capsule, collider, new Vector3(width, height, width));
                break;
        }
    }

    private void Place(SceneObject template, Collider collider, Vector3 scale)
    {
        var proxy = template.Instantiate(NavMeshs);
        proxy.SetActive(true);
        proxy.Transform.SetPose(collider.Transform.TransformPoint(collider.Center), collider.Transform.Rotation);
        proxy.Transform.LocalScale = scale;
    }
}
