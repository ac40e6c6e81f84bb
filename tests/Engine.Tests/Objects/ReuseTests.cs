/*
 * Checks that destroyed copies of a template are handed out again by Instantiate, as good as new.
 * The usual course is to make a copy, change it, destroy it, let more than Apart frames pass and
 * instantiate again; reference equality then tells whether the old object came back. Shot holds
 * several kinds of state that must be reset, and its constructor counts in Tally how many were
 * really made. Calls is marked [Kept] and so spans both lives.
 */
using System.Numerics;
using Engine.Physics;

namespace Engine.Tests.Objects;

public sealed partial class ReuseTests : RuntimeTest
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    /// <summary>
    /// The frames to let pass after a destruction; one more than this and the copy is ready for
    /// reuse. After only 2 it is not, which protects those who still hold a reference.
    /// </summary>
    private const int Apart = 60;

    [Fact]
    public void A_destroyed_copy_comes_back_as_a_new_one()
    {
        var template = MakeTemplate(typeof(Shot));
        var first = template.Instantiate();
        var shot = first.GetComponent<Shot>()!;
        var id = shot.InstanceId;
        // From here on the copy is altered in ways a new one would not be: layer, position, an
        // extra component, and the state that Hit changes.
        first.Layer = 5;
        first.Transform.Position = Vector3.One;
        first.AddComponent<Trail>().Length = 7;
        Frames(1);
        shot.Hit("ben");
        shot.Enabled = false;
        first.Destroy();
        Frames(Apart + 1);
        Assert.False(shot.Exists());

        var second = template.Instantiate();
        Assert.Same(first, second);
        Assert.True(shot.Exists() && shot.IsActiveAndEnabled);
        // The object is the same but its identity is not, so an id remembered from the first life
        // does not match the second.
        Assert.NotEqual(id, shot.InstanceId);
        Assert.Equal((0, default, 0), (second.Layer, second.Transform.Position, shot.Hits.Count));
        Assert.Equal((3, null, "waiting"), (shot.Speed, shot.LastHit, shot.State));
        // Hit raised this to 3; the nested Aim is back at the 2 that its constructor was given.
        Assert.Equal(2, shot.Aimed);
        Assert.Null(second.GetComponent<Trail>());
        // The Trail had length 7 in the first life; one added now starts at its initial 1.
        Assert.Equal(1, second.AddComponent<Trail>().Length);
        Frames(1);
        // The list shows two lives, with Awake and Start in both. OnDisable appears once because
        // the component was already disabled when its object was destroyed.
        Assert.Equal(["Awake", "OnEnable", "Start", "OnDisable", "OnDestroy", "Awake", "OnEnable", "Start"], shot.Calls);
    }

    [Fact]
    public void Who_still_knows_a_destroyed_object_does_not_meet_the_next_one_in_it()
    {
        var template = MakeTemplate(typeof(Shot));
        var first = template.Instantiate();
        first.Destroy();
        Frames(2);
        Assert.NotSame(first, template.Instantiate());
        Assert.False(first.Exists());
    }

    [Fact]
    public void Objects_with_other_parts_or_of_another_scene_are_made_anew()
    {
        // Plain lacks the [Reusable] mark, and one such component is enough to keep the whole
        // object from coming back.
        var template = MakeTemplate(typeof(Shot), typeof(Plain));
        var first = template.Instantiate();
        first.Destroy();
        Frames(Apart + 1);
        Assert.NotSame(first, template.Instantiate());

        template = MakeTemplate(typeof(Shot));
        var scene = Runtime.Scenes.Create("Arena");
        first = template.Instantiate();
        first.Destroy();
        Frames(Apart + 1);
        // The copy has waited long enough to be reused, but unloading the scene first means that a
        // new one is made.
        Runtime.Scenes.UnloadNow(scene);
        Assert.NotSame(first, template.Instantiate());
    }

    [Fact]
    public void Copies_know_nothing_of_what_their_template_was_asked()
    {
        var template = MakeTemplate(typeof(Shot));
        // Hit changes LastHit and State on the template, and neither is marked [Field]. The reused
        // copy must show their initial values, not those of the template.
        template.GetComponent<Shot>()!.Hit("ben");
        var shot = template.Instantiate().GetComponent<Shot>()!;
        shot.SceneObject.Destroy();
        Frames(Apart + 1);
        Assert.Same(shot, template.Instantiate().GetComponent<Shot>());
        Assert.Equal((null, "waiting"), (shot.LastHit, shot.State));
    }

    [Fact]
    public void A_body_comes_back_with_all_that_is_below_it()
    {
        var template = MakeTemplate(typeof(Rigidbody), typeof(Shot));
        var hand = SceneObject.CreateTemplate("Hand", template);
        hand.Transform.LocalPosition = new Vector3(2, 0, 0);
        hand.AddComponent<SphereCollider>();
        var first = template.Instantiate(new Vector3(10, 0, 0), Quaternion.Identity);
        var grip = first.Transform.GetChild(0);
        var ring = new SceneObject("Ring", grip.SceneObject);
        (grip.LocalPosition, grip.GetComponent<SphereCollider>()!.Radius) = (Vector3.One, 9);
        // Lets the physics world take in the enlarged collider before the body is destroyed, so
        // the check below can show that it is gone.
        Physics.Step(0.1f);
        first.Destroy();
        Frames(Apart + 1);
        Assert.False(Physics.CheckSphere(new Vector3(10, 0, 0), 5));

        var second = template.Instantiate(new Vector3(-10, 0, 0), Quaternion.Identity);
        Assert.Same(first, second);
        Assert.Same(grip, Assert.Single(second.Transform.Children));
        Assert.Equal((0, false), (grip.ChildCount, ring.Exists()));
        // The hand's local offset of 2 is restored, so it stands at -10 + 2.
        Assert.Equal(new Vector3(-8, 0, 0), grip.Position);
        Assert.Same(second.GetComponent<Rigidbody>(), grip.GetComponent<SphereCollider>()!.Body);
        Assert.False(Physics.CheckSphere(new Vector3(10, 0, 0), 5));
        Assert.True(Physics.CheckSphere(new Vector3(-8, 0, 0), 0.1f));
        // This sphere reaches down to z 2. The radius of 9 from the first life would touch it, the
        // restored one does not.
        Assert.False(Physics.CheckSphere(new Vector3(-8, 0, 3), 1));
    }

    [Fact]
    public void What_lost_a_child_is_made_anew()
    {
        var template = MakeTemplate(typeof(Shot));
        _ = SceneObject.CreateTemplate("Hand", template);
        var first = template.Instantiate();
        first.Transform.GetChild(0).SceneObject.DestroyNow();
        first.Destroy();
        Frames(Apart + 1);
        var second = template.Instantiate();
        Assert.NotSame(first, second);
        // The lost child is not added to the old object; the new copy has it from the template.
        Assert.Equal(1, second.Transform.ChildCount);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_object_that_is_destroyed_again_by_its_own_end_comes_back_once(bool whenDisabled)
    {
        var template = MakeTemplate(typeof(Shot));
        var shot = template.Instantiate().GetComponent<Shot>()!;
        (whenDisabled ? ref shot.Disabled : ref shot.Destroyed) = shot.SceneObject.DestroyNow;
        shot.SceneObject.DestroyNow();
        Frames(Apart + 1);
        var first = template.Instantiate();
        Assert.Same(shot.SceneObject, first);
        // Had the object been put aside twice, this second copy would be the same object as the
        // first.
        Assert.NotSame(first, template.Instantiate());
    }

    [Fact]
    public void Components_that_went_before_their_object_are_back_in_its_next_life()
    {
        var template = MakeTemplate(typeof(Shot), typeof(Trail));
        var first = template.Instantiate();
        var (shot, trail) = (first.GetComponent<Shot>()!, first.GetComponent<Trail>()!);
        trail.Length = 5;
        // One component goes at once and the other at the next frame, so both ways of losing a
        // part are covered.
        shot.DestroyNow();
        trail.Destroy();
        Frames(1);
        Assert.Null(first.GetComponent<Trail>());
        first.Destroy();
        Frames(Apart + 1);
        var second = template.Instantiate();
        Assert.Same(first, second);
        // The same components return in the template's order, whatever the order in which they
        // went.
        Assert.Equal([second.Transform, shot, trail], second.GetComponents<Component>());
        Assert.Equal(1, trail.Length);
    }

    [Fact]
    public void Copies_made_in_advance_are_the_next_ones()
    {
        var template = MakeTemplate(typeof(Shot));
        template.PrepareCopies(2);
        var first = template.Instantiate();
        // Read after the first copy because the template and the prepared copies also run the
        // constructor. The second copy uses up the last prepared one, and the third has to be
        // made.
        var made = Runtime.Get<Tally>().Made;
        Assert.NotSame(first, template.Instantiate());
        Assert.Equal(made, Runtime.Get<Tally>().Made);
        _ = template.Instantiate();
        Assert.Equal(made + 1, Runtime.Get<Tally>().Made);
        Assert.Equal(3, Runtime.Scenes.FindAll<Shot>().Length);
    }

    [Fact]
    public void An_edited_template_gets_copies_of_its_new_kind()
    {
        var template = MakeTemplate(typeof(Shot));
        template.Instantiate().Destroy();
        Frames(Apart + 1);
        // The waiting copy was made without a Trail, so handing it out would leave the lookup
        // below with null.
        template.AddComponent<Trail>();
        Assert.Equal(1, template.Instantiate().GetComponent<Trail>()!.Length);
    }

    private static SceneObject MakeTemplate(params Type[] components)
    {
        var template = SceneObject.CreateTemplate("Shot");
        foreach (var component in components)
            template.AddComponent(component);

        return template;
    }

    [Reusable]
    private sealed partial class Shot : Behaviour
    {
        public Action? Disabled;
        public Action? Destroyed;
        private readonly Aim _aim = new(first: 2);
        private string _state = "waiting";

        /// <summary>
        /// Runs for newly made objects only; a returning copy does not add to the count.
        /// </summary>
        public Shot() => Runtime.Current.Get<Tally>().Made++;

        public int Aimed => _aim.At;

        [Field] public int Speed { get; set; } = 3;
        [Kept] public List<string> Calls { get; } = [];
        public List<string> Hits { get; } = [];
        public string? LastHit { get; private set; }
        public string State => _state;

        /// <summary>
        /// Touches a list, a nested object, a private field and properties, so that a reset which
        /// misses one of these kinds is noticed.
        /// </summary>
        public void Hit(string whom)
        {
            Hits.Add(whom);
            _aim.At++;
            (LastHit, _state, Speed) = (whom, "over", 0);
        }

        protected override void Awake() => Calls.Add("Awake");
        protected override void OnEnable() => Calls.Add("OnEnable");
        protected override void Start() => Calls.Add("Start");

        protected override void OnDisable()
        {
            Calls.Add("OnDisable");
            Disabled?.Invoke();
        }

        protected override void OnDestroy()
        {
            Calls.Add("OnDestroy");
            Destroyed?.Invoke();
        }
    }

    [Reusable]
    private sealed partial class Aim(int first)
    {
        public int At { get; set; } = first;
    }

    [Reusable]
    private sealed partial class Trail : Component
    {
        public int Length { get; set; } = 1;
    }

    private sealed class Plain : Component;

    /// <summary>
    /// Fetched from the runtime by type, so the constructor of Shot and the tests share one
    /// counter.
    /// </summary>
    private sealed class Tally
    {
        public int Made { get; set; }
    }
}
