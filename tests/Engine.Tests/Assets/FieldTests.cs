/*
 * Checks what carries the [Field] mark: how instantiating a template copies it, how it is found
 * and set by name through ContentTypes, and how partial fields report changes. The constructor
 * enters a runtime for the test, which builds its objects inside it, and Dispose leaves it again.
 * The nested types at the end are the sample data, and the mixture of marked and unmarked members
 * in them is what the assertions rely on.
 */
namespace Engine.Tests.Assets;

public sealed partial class FieldTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly Runtime.Scope _scope;

    public FieldTests() => _scope = _runtime.Enter();

    public void Dispose()
    {
        // The scope belongs to the runtime, so it is left first and the runtime is disposed after
        // it.
        _scope.Dispose();
        _runtime.Dispose();
    }

    [Fact]
    public void CopiesTakeOverFieldsDeeplyAndStartRunTimeStateFresh()
    {
        var outside = SceneObject.CreateTemplate("Outside");
        var template = SceneObject.CreateTemplate("Thing");
        var child = SceneObject.CreateTemplate("Child", template);
        var original = template.AddComponent<Thing>();
        // This one step is referred to from Steps, from Repeat.Inner and from ByMode, so the test
        // can tell one copy per object from one copy per reference.
        var step = new Wait { Seconds = 3, Calls = 9 };
        original.Health = 7;
        original.Counter = 5;
        original.Friend = child;
        original.Shared = outside;
        original.Steps = [step, new Repeat { Inner = step, Times = 2 }];
        // Closes a circle, since the second step already refers to the first by Inner. Copying
        // that did not remember what it has already copied would never end here.
        original.Steps[0].Next = original.Steps[1];
        original.ByMode = new() { [Mode.Fast] = [step], [Mode.Slow] = [] };
        original.Spot = new Spot { Tags = ["a"], Index = 4 };

        var copy = template.Instantiate().GetComponent<Thing>()!;

        // Health is marked and arrives as 7. Counter has no mark, so the copy starts at 0 although
        // the original holds 5.
        Assert.Equal((7, 0), (copy.Health, copy.Counter));
        // Friend lies inside the copied tree and must point to the copy's own child. Shared lies
        // outside it and stays the same object.
        Assert.Same(copy.SceneObject.Transform.GetChild(0).SceneObject, copy.Friend);
        Assert.Same(outside, copy.Shared);
        var wait = Assert.IsType<Wait>(copy.Steps[0]);
        Assert.NotSame(step, wait);
        Assert.Equal((3f, 0), (wait.Seconds, wait.Calls));
        Assert.Same(wait, Assert.IsType<Repeat>(copy.Steps[1]).Inner);
        Assert.Same(copy.Steps[1], wait.Next);
        // Fast was added first although Slow has the lower value, so this proves that the order of
        // insertion survives.
        Assert.Equal([Mode.Fast, Mode.Slow], copy.ByMode.Keys);
        Assert.Same(wait, copy.ByMode[Mode.Fast][0]);
        // Spot is a struct, and plain assignment would copy it but share its list of tags.
        Assert.NotSame(original.Spot.Tags, copy.Spot.Tags);
        Assert.Equal(4, copy.Spot.Index);
    }

    [Fact]
    public void DerivedComponentsKeepTheirOwnTypeWhenCopied()
    {
        var template = SceneObject.CreateTemplate("Thing");
        template.AddComponent<PlainThing>().Health = 3;
        Assert.Equal(3, template.Instantiate().GetComponent<PlainThing>()!.Health);
    }

    [Fact]
    public void PrivateFieldsAreSetByNameAliasAndShortForm()
    {
        // Single also proves that the name belongs to exactly one content type.
        var type = Assert.Single(ContentTypes.Find("HiddenThing"));
        var thing = (HiddenThing)type.Create!();
        type.FindField("_secret")!.Set(thing, 4);
        Assert.Equal(4, thing.Secret);
        // The field answers to its own name, to the name without the underscore and to its alias.
        // Each write uses another number, so a write that went nowhere would show.
        type.FindField("secret")!.Set(thing, 5);
        Assert.Equal(5, thing.Secret);
        type.FindField("hidden")!.Set(thing, 6);
        Assert.Equal(6, type.FindField("_secret")!.Get(thing));
        // Health is declared in the base class Thing and is found through the derived type as
        // well.
        type.FindField("health")!.Set(thing, 8);
        Assert.Equal(8, thing.Health);
        type.FindHandler("Add")!.Call(thing, 2);
        // The last write to the secret was 6, by its alias, and the private handler adds 2.
        Assert.Equal(8, thing.Secret);
        // Being public is not enough: Counter lacks the mark and is not found. Nor do String and
        // SceneObject count as content types.
        Assert.Null(type.FindField("Counter"));
        Assert.Empty(ContentTypes.Find("String"));
        Assert.Empty(ContentTypes.Find("SceneObject"));
    }

    [Fact]
    public void Code_that_changes_a_partial_field_is_heard_but_content_and_copies_are_not()
    {
        var template = SceneObject.CreateTemplate("Sign");
        var original = template.AddComponent<Sign>();
        Assert.Equal((0.5f, "Welcome"), (original.Height, original.Title));

        ContentTypes.Of(typeof(Sign))!.FindField("title")!.Set(original, "Closed");
        var copy = template.Instantiate().GetComponent<Sign>()!;
        // Neither setting the title through its content type nor copying it raises a counter.
        Assert.Equal(("Closed", 0, 0), (copy.Title, copy.TitleChanges, copy.Changes));

        copy.Title = "Open";
        // Assigning an equal value again is no change. Title therefore counts once, and Changes
        // reaches 2 only with the new height.
        copy.Title = "Open";
        copy.Height = 2;
        Assert.Equal(("Open", 2f, 1, 2), (copy.Title, copy.Height, copy.TitleChanges, copy.Changes));
    }

    [Fact]
    public void A_partial_field_forgets_what_was_destroyed()
    {
        var sign = new SceneObject("Sign").AddComponent<Sign>();
        sign.Lamp = new SceneObject("Lamp");
        sign.Lamp.DestroyNow();
        // The getter itself has to return null, since Assert.Null would not accept a reference to
        // a destroyed object.
        Assert.Null(sign.Lamp);
    }

    internal enum Mode { Slow, Fast }

    internal abstract partial class Board<T> : Behaviour where T : class
    {
        [Field] public partial T? Title { get; set; }
        public int Changes { get; private set; }
        public int TitleChanges { get; private set; }

        partial void OnTitleChanged() => TitleChanges++;
        /// <summary>
        /// Hears changes of Height too, which the derived class declares, whereas OnTitleChanged
        /// hears only those of Title.
        /// </summary>
        protected void OnFieldChanged() => Changes++;
    }

    internal sealed partial class Sign : Board<string>
    {
        [Field] public partial float Height { get; set; } = 0.5f;
        [Field] public partial SceneObject? Lamp { get; set; }

        /// <summary>
        /// Goes through the content type and not the property, so the starting title is not counted
        /// as a change.
        /// </summary>
        public Sign() => ContentTypes.Of(typeof(Sign))!.FindField("title")!.Set(this, "Welcome");
    }

    internal partial class Thing : Behaviour
    {
        [Field] public int Health;
        [Field] public SceneObject? Friend;
        [Field] public SceneObject? Shared;
        [Field] public List<Step> Steps = [];
        [Field] public OrderedDictionary<Mode, Step[]> ByMode = [];
        [Field] public Spot Spot;
        /// <summary>
        /// Stays without the mark on purpose, as the example of run-time state that copies do not
        /// take over.
        /// </summary>
        public int Counter;
    }

    internal sealed class PlainThing : Thing;

    internal sealed partial class HiddenThing : Thing
    {
        [Field(Alias = "hidden")] private int _secret;

        public int Secret => _secret;

        [Handler] private void Add(int amount) => _secret += amount;
    }

    internal abstract partial class Step : IContentRecord
    {
        [Field] public Step? Next;
    }

    internal sealed partial class Wait : Step
    {
        [Field] public float Seconds { get; set; }
        public int Calls { get; set; }
    }

    internal sealed partial class Repeat : Step
    {
        [Field] public Step? Inner;
        [Field] public int Times;
    }

    internal partial struct Spot
    {
        [Field] public List<string> Tags;
        [Field] public int Index;
    }
}
