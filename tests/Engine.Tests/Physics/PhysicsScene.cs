/*
 * Gives physics tests a private Runtime, helpers that build colliders and bodies, and a loop that
 * advances time. The constructor enters the runtime's scope, and the static helpers create their
 * objects in whichever runtime is current, so a scene or another runtime must be set up before
 * they are called. Time moves only when a test calls Run or steps World itself.
 */
using System.Numerics;
using Engine.Physics;
using Engine.Rendering;

namespace Engine.Tests.Physics;

/// <summary>An empty physics world that the test steps by itself, as a match does.</summary>
internal sealed class PhysicsScene : IDisposable
{
    /// <summary>
    /// Seconds per step, which makes 20 steps to a second; the expected distances in the tests
    /// build on it.
    /// </summary>
    public const float Tick = 0.05f;

    private readonly Runtime _runtime = new();
    private readonly Runtime.Scope _scope;

    public PhysicsScene()
    {
        _scope = _runtime.Enter();
        World = _runtime.Get<PhysicsWorld>();
        // Otherwise the world could step on its own and the number of ticks would no longer be the
        // test's to decide.
        World.StepsAutomatically = false;
    }

    public PhysicsWorld World { get; }

    /// <summary>
    /// Width runs along X and depth along Z. The box is centred at Y = 0, so the default height
    /// reaches from -2 to 2.
    /// </summary>
    public static BoxCollider Box(float x, float z, float width, float depth, float yaw = 0, float height = 4)
    {
        var box = new SceneObject("Box") { Transform = { Position = new Vector3(x, 0, z), Rotation = Rotation.Yaw(yaw) } }.AddComponent<BoxCollider>();
        box.Size = new Vector3(width, height, depth);
        return box;
    }

    /// <summary>
    /// Callers that want a solid ball set IsTrigger back to false on the result.
    /// </summary>
    public static SphereCollider Trigger(float x, float z, float radius)
    {
        var sphere = new SceneObject("Trigger") { Transform = { Position = new Vector3(x, 0, z) } }.AddComponent<SphereCollider>();
        sphere.Radius = radius;
        sphere.IsTrigger = true;
        return sphere;
    }

    /// <summary>
    /// The capsule's centre lies 1 above the object's position, so queries meant to hit its middle
    /// use Y = 1.
    /// </summary>
    public static Rigidbody Character(float x, float z, float radius = 0.5f)
    {
        var character = new SceneObject("Character") { Transform = { Position = new Vector3(x, 0, z) } };
        var capsule = character.AddComponent<CapsuleCollider>();
        capsule.Radius = radius;
        capsule.Center = new Vector3(0, 1, 0);
        var body = character.AddComponent<Rigidbody>();
        body.Detection = CollisionDetection.Continuous;
        return body;
    }

    /// <summary>
    /// Three entries of triangles in a row name the corners of one triangle.
    /// </summary>
    public static MeshCollider Solid(string name, Vector3[] corners, int[] triangles)
    {
        var mesh = new Mesh();
        mesh.SetPositions(corners);
        mesh.SetTriangles(triangles);
        var collider = new SceneObject(name).AddComponent<MeshCollider>();
        collider.Mesh = mesh;
        return collider;
    }

    public void Run(int ticks, Action<int>? before = null)
    {
        for (var tick = 0; tick < ticks; tick++)
        {
            // The callback runs before the push, so transforms and velocities that it writes count
            // in the same tick.
            before?.Invoke(tick);
            World.PushTransforms();
            World.Step(Tick);
        }
    }

    public void Dispose()
    {
        // The scope is left first, so that the runtime is no longer current when it is disposed.
        _scope.Dispose();
        _runtime.Dispose();
    }
}
