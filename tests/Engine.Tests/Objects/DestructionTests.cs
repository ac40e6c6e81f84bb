/*
 * Checks that destruction survives callbacks which interfere with it, and that copied components
 * refer to themselves instead of to their template. Mortal notes its label in a list shared
 * through Add and then carries out a wish, such as destroying its own parent while that parent is
 * being destroyed.
 */
namespace Engine.Tests.Objects;

public sealed partial class DestructionTests : RuntimeTest
{
    private readonly List<string> _gone = [];

    public static TheoryData<string, Action<Component>> LastWishes => new()
    {
        { "itself", static own => own.DestroyNow() },
        { "its object", static own => own.SceneObject.DestroyNow() },
        { "what stands above", static own => own.Transform.Root.SceneObject.DestroyNow() },
        { "all its neighbours", static own => Array.ForEach(own.GetComponents<Behaviour>(), static other => other.DestroyNow()) },
        { "its object, which it wakes", static own => own.SceneObject.SetActive(true) },
    };

    [Theory]
    [MemberData(nameof(LastWishes))]
    public void WhateverTheLastCallbacksDestroyGoesOnce(string what, Action<Component> wish)
    {
        var parent = new SceneObject("Parent");
        Add("parent", parent);
        var child = new SceneObject("Child", parent);
        Add("first", child);
        Add("second", child);
        Add("third", child).Wish = wish;
        parent.DestroyNow();
        Assert.False(parent.Exists() || child.Exists(), what);
        // Sorting leaves the order of destruction open; what counts is that no label is missing or
        // appears twice.
        Assert.Equal(["first", "parent", "second", "third"], _gone.Order());
        Assert.Empty(Logged);
    }

    [Fact]
    public void CopiesKnowTheirOwnPartsInSetsAndAsKeys()
    {
        var template = SceneObject.CreateTemplate("Thing");
        var registry = template.AddComponent<Registry>();
        // The template's component is its own element and key, so the copy must be filed under the
        // copied component, or the lookups below miss it.
        registry.Parts.Add(registry);
        registry.Weights.Add(registry, 2);
        var copy = template.Instantiate().GetComponent<Registry>()!;
        Assert.Contains(copy, copy.Parts);
        Assert.Equal(2, copy.Weights[copy]);
    }

    private Mortal Add(string name, SceneObject to)
    {
        var mortal = to.AddComponent<Mortal>();
        (mortal.Label, mortal.Gone) = (name, _gone);
        return mortal;
    }

    private sealed class Mortal : Behaviour
    {
        public string Label { get; set; } = "";
        public List<string> Gone { get; set; } = [];
        public Action<Component>? Wish { get; set; }

        protected override void OnDestroy()
        {
            Gone.Add(Label);
            // The limit ends an endless chain of repeated destruction, so that a failure shows as
            // a wrong list and not as a stack overflow.
            if (Gone.Count < 100)
                Wish?.Invoke(this);
        }
    }

    private sealed partial class Registry : Behaviour
    {
        [Field] public HashSet<Component> Parts = [];
        [Field] public Dictionary<Component, int> Weights = [];
    }
}
