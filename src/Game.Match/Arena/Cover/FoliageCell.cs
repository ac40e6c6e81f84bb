/*
 * Keeps the instance data of a group of plants, draws it with one mesh and changes it in place.
 * Plant has to come first, because it sets the mesh and arrays that the other methods read. Wake
 * puts plants near an animal on a list of moving ones, and Bend steps only those, as damped
 * springs, until they rest and leave the list. Cut shrinks plants by scaling their matrices. Bend
 * and ClearSight both write the opacity in Options.Y.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;
using Engine.Sculpting;

namespace Game.Match.Arena;

/// <summary>Plants of one model that stand close together and are drawn in one batch.</summary>
internal sealed partial class FoliageCell : Renderer
{
    [Dependency] private partial MaterialMapperManager MaterialKits { get; }

    private const float Stiffness = 90;
    private const float Damping = 9;
    private const float Lean = 0.75f;

    /// <summary>Height below which plants hide nobody, in world units.</summary>
    private const float HidingHeight = 0.8f;

    private const float SeenThroughOpacity = 0.4f;

    /// <summary>Scale of a plant that was eaten. Its position stays.</summary>
    private static readonly Vector4 Stubble = new(0.2f, 0.2f, 0.2f, 1);
    private static readonly Vector4 Nothing = new(0, 0, 0, 1);

    private InstanceData[] _plants = [];
    /// <summary>
    /// Runs parallel to _plants. An index is in _moving exactly while the IsAwake flag of its
    /// motion is set.
    /// </summary>
    private Motion[] _motions = [];
    private readonly List<int> _moving = [];
    private Mesh _mesh = null!;
    private Bounds _bounds;

    public override Bounds LocalBounds => _bounds;

    protected override bool KeepsBounds => true;

    /// <summary>
    /// Needs at least one plant, since the bounds start from the first. The array is kept, not
    /// copied, so later cuts and bends write into it.
    /// </summary>
    public void Plant(Model model, InstanceData[] plants)
    {
        (_mesh, _plants, _motions) = (model.Mesh, plants, new Motion[plants.Length]);
        SharedMaterials = [MaterialKits.GetMaterialOverride(SceneObject.Scene.Name, model.Material)];
        _bounds = Around(plants[0]);
        foreach (ref readonly var plant in plants.AsSpan(1))
            _bounds = _bounds.Encapsulate(Around(plant));

        RefreshBounds();
    }

    /// <param name="height">Only models taller than this are cut, in world units.</param>
    /// <param name="isWhole">Whether to leave no stubble.</param>
    public void Cut(Vector2 place, float radius, float height = HidingHeight, bool isWhole = false)
    {
        // The height of the mesh decides for the whole cell, whatever the scale of a single plant.
        if (_mesh.Bounds.Max.Y <= height)
            return;

        var remains = isWhole ? Nothing : Stubble;
        foreach (ref var plant in _plants.AsSpan())
        {
            if (Vector2.Distance(new Vector2(plant.X.W, plant.Z.W), place) >= radius)
                continue;

            // Column W holds the position, and the factor there is 1, so only the other three
            // columns shrink.
            plant.X *= remains;
            plant.Y *= remains;
            plant.Z *= remains;
        }
    }

    /// <summary>Makes the plants around a place react to the animal there.</summary>
    /// <returns>True if no plant of the cell was moving before.</returns>
    public bool Wake(Vector3 place, float reach)
    {
        var stoodStill = _moving.Count == 0;
        for (var i = 0; i < _plants.Length; i++)
        {
            // The area is a square of half width reach. Without the IsAwake test a plant could
            // enter the list twice, and Bend would step it twice per call.
            if (!_motions[i].IsAwake && MathF.Abs(_plants[i].X.W - place.X) < reach && MathF.Abs(_plants[i].Z.W - place.Z) < reach)
            {
                _motions[i].IsAwake = true;
                _moving.Add(i);
            }
        }

        return stoodStill && _moving.Count > 0;
    }

    /// <returns>False once all plants of the cell are at rest.</returns>
    public bool Bend(List<FoliageWalker> walkers, float seconds)
    {
        // Runs backwards, because RemoveAt shifts only later entries, which are already done.
        for (var i = _moving.Count - 1; i >= 0; i--)
        {
            var index = _moving[i];
            ref var plant = ref _plants[index];
            ref var motion = ref _motions[index];
            var (push, opacity) = PushOn(new Vector2(plant.X.W, plant.Z.W), walkers, _mesh.Bounds.Max.Y > HidingHeight);
            // Speed changes before the lean that uses it. From rest, a push of 0.5 over 0.02
            // seconds gives speed 0.9 and lean 0.018. Damping 9 is below the critical 2 *
            // sqrt(90), about 19, so plants swing past their target before they settle.
            motion.Speed += ((push - motion.Lean) * Stiffness - motion.Speed * Damping) * seconds;
            motion.Lean += motion.Speed * seconds;
            // The cap at 1 keeps a step longer than 0.1 seconds from overshooting the target
            // opacity.
            plant.Options.Y += (opacity - plant.Options.Y) * MathF.Min(1, seconds * 10);
            if (push == Vector2.Zero && motion.Speed.LengthSquared() < 1e-4f && motion.Lean.LengthSquared() < 1e-4f && plant.Options.Y > 0.99f)
            {
                // Clearing the motion also resets IsAwake, so that Wake can list the plant again.
                // The lines below still run and set it exactly upright.
                motion = default;
                plant.Options.Y = 1;
                _moving.RemoveAt(i);
            }

            // The matrix has no other tilt, so these three values alone move the top of the plant.
            var height = MathF.Sqrt(plant.X.X * plant.X.X + plant.Z.X * plant.Z.X);
            // Height is the plant's scale, taken from the first column, which bending never
            // writes. Taking it from Y.Y would shrink the plant further with each step.
            plant.X.Y = motion.Lean.X * height;
            plant.Z.Y = motion.Lean.Y * height;
            // A leaning plant also gets lower: a lean of 0.75 leaves about 66 percent of its
            // height, and a lean of 1 or more leaves 55 percent.
            plant.Y.Y = height * (1 - 0.45f * MathF.Min(1, motion.Lean.Length()));
        }

        return _moving.Count > 0;
    }

    /// <summary>Makes plants transparent that hide the player's animal from the camera.</summary>
    public void ClearSight(SightLine sight)
    {
        if (!IsVisible)
            return;

        var (height, radius) = (_mesh.Bounds.Max.Y * 0.65f, _mesh.Bounds.Extents.X);
        foreach (ref var plant in _plants.AsSpan())
        {
            var size = MathF.Sqrt(plant.X.X * plant.X.X + plant.Z.X * plant.Z.X);
            // Sets the opacity at once, without the easing in Bend. The tested sphere sits at 65
            // percent of the plant's height.
            plant.Options.Y = sight.OpacityOf(new Vector3(plant.X.W, height * size, plant.Z.W), radius * size);
        }
    }

    protected override void Draw(DrawList list) => list.AddInstancesInView(this, _mesh, SharedMaterial!, _plants);

    private static (Vector2 Push, float Opacity) PushOn(Vector2 plant, List<FoliageWalker> walkers, bool hides)
    {
        var (push, opacity) = (Vector2.Zero, 1f);
        foreach (var walker in CollectionsMarshal.AsSpan(walkers))
        {
            var position = walker.Transform.Position;
            var away = plant - new Vector2(position.X, position.Z);
            var distance = away.Length();
            // Tested before the check of Reach, because a walker's Sight can be wider than that.
            if (hides && distance < walker.Sight)
                opacity = SeenThroughOpacity;

            if (distance >= FoliageWalker.Reach)
                continue;

            var nearness = 1 - distance / FoliageWalker.Reach;
            // Pushes of several walkers add up. At half of Reach one walker adds 0.375. The
            // minimum of 0.05 avoids a division by zero when a walker stands exactly on the plant,
            // which then gets no push from it.
            push += away / MathF.Max(distance, 0.05f) * (nearness * Lean);
        }

        return (push, opacity);
    }

    private Bounds Around(in InstanceData plant)
    {
        var size = MathF.Sqrt(plant.X.X * plant.X.X + plant.Z.X * plant.Z.X);
        // Half the diagonal in each direction, so the box does not depend on how the plant is
        // turned.
        var reach = _mesh.Bounds.Extents.Length() * size;
        return new Bounds(new Vector3(plant.X.W, _mesh.Bounds.Center.Y * size, plant.Z.W), new Vector3(reach));
    }

    private struct Motion
    {
        public bool IsAwake;
        public Vector2 Lean;
        public Vector2 Speed;
    }
}
