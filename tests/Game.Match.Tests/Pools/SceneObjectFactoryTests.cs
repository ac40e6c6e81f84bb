/*
 * Checks how a factory makes and removes objects with and without pools, and how it tells pools
 * apart by key. Each test gets its own Factory over a Bundle that knows a single template, "Kite",
 * and counts how often its cache is cleared. Without a pool, Destroy ends an object; with one, it
 * puts the object aside for the next Instantiate.
 */
using System.Numerics;
using Game.Platform.Assets;
using Game.Platform.Collections;
using Game.Platform.Pools;
using Game.Testing;

namespace Game.Match.Tests.Pools;

public sealed class SceneObjectFactoryTests : RuntimeTest
{
    private readonly Bundle _bundle = new();
    private readonly Factory _factory;

    public SceneObjectFactoryTests() => _factory = new Factory(_bundle);

    /// <summary>
    /// Based on byte, so that Red and the plain byte 0 have the same number and differ in type
    /// alone.
    /// </summary>
    private enum Colour : byte { Red }

    [Fact]
    public void Without_a_pool_it_copies_and_destroys()
    {
        var kite = _factory.Instantiate<Kite>(new Vector3(1), Quaternion.Identity);
        Assert.Equal(new Vector3(1), kite.Transform.Position);
        Assert.True(kite.IsActiveAndEnabled);

        _factory.Destroy(kite);
        // The cast chooses the overload for a component; destroying null must simply do nothing.
        _factory.Destroy((Kite?)null);
        // The removal is checked after a frame and not right after the call.
        Frames(1);
        Assert.False(kite.Exists());
        // A key without a pool gives null, while a name that the bundle does not know throws.
        Assert.Null(_factory.Instantiate(Colour.Red));
        Assert.Throws<ArgumentException>(() => _factory.Instantiate("Missing"));
    }

    [Fact]
    public void With_a_pool_it_reuses()
    {
        _factory.CreatePool<Kite>(1);
        var kite = _factory.Instantiate<Kite>();
        _factory.Destroy(kite);
        Frames(1);
        Assert.True(kite.Exists());
        // The destroyed kite still exists and is merely switched off.
        Assert.False(kite.SceneObject.ActiveSelf);
        // The pool was created by type, yet a request by the template's name with a parent must
        // lead to the same kite.
        Assert.Same(kite, _factory.Instantiate<Kite>("Kite", new SceneObject("Hand").Transform));

        _factory.Destroy(kite);
        _factory.Clear();
        // No frame passes here: Clear has to end the pooled objects at once.
        Assert.False(kite.Exists());
        Assert.Equal(1, _bundle.Clears);
    }

    [Fact]
    public void A_key_names_a_pool_only_together_with_its_type()
    {
        _factory.CreatePool(Colour.Red, _bundle.Kite, 1);
        _factory.CreatePool((byte)Colour.Red, _bundle.Kite, 1);
        Assert.True(_factory.TryGetPool(Colour.Red, out IObjectPool? byColour));
        Assert.True(_factory.TryGetPool((byte)Colour.Red, out IObjectPool? byNumber));
        Assert.NotSame(byColour, byNumber);
        // An int of 0 is a third key, although two pools with the number 0 exist.
        Assert.False(_factory.TryGetPool((int)Colour.Red, out IObjectPool? _));

        // A key that is taken is refused, and the lines below check that its first pool is still
        // there.
        Assert.Throws<ArgumentException>(() => _factory.RegisterPool(Colour.Red, byNumber));
        Assert.True(_factory.TryGetPool(Colour.Red, out IObjectPool? kept));
        Assert.Same(byColour, kept);
    }

    /// <summary>A match may create empty pools for templates that its bundle does not have.</summary>
    [Fact]
    public void A_missing_template_matters_only_when_a_copy_is_wanted()
    {
        // With no copies to make, the template is not needed; a single copy is enough to make the
        // call throw.
        _factory.CreatePool("Missing", 0);
        Assert.Throws<ArgumentException>(() => _factory.CreatePool("Missing", 1));
    }

    public sealed class Kite : Component;

    private sealed class Factory(IAssetBundleWrapper bundle) : AbstractSceneObjectFactory(bundle);

    private sealed class Bundle : IAssetBundleWrapper
    {
        public Bundle()
        {
            Kite = SceneObject.CreateTemplate("Kite");
            Kite.AddComponent<Kite>();
        }

        public SceneObject Kite { get; }
        public int Clears { get; private set; }

        /// <summary>
        /// Other names give null, and so does "Kite" when it is asked for as a type that the
        /// template is not.
        /// </summary>
        public T? LoadAsset<T>(string assetName, bool cacheAsset) where T : class => assetName == "Kite" ? Kite as T : null;

        public void ClearCache() => Clears++;
    }
}
