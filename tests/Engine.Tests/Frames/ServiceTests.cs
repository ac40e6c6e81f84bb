/*
 * Checks how services are found, made, replaced and ended, both through the runtime's methods and
 * through properties marked [Dependency]. The small types at the end are the services, and their
 * [Service] attributes say which interface each one provides. Whether a dependency is nullable,
 * and whether its type is a class or an interface, decides if reading it makes the service,
 * returns null or fails. Since reading can create something, the order of reads within a test
 * matters.
 */
namespace Engine.Tests.Frames;

public sealed partial class ServiceTests : RuntimeTest
{
    [Dependency] private partial CashTill Till { get; }
    [Dependency] private static partial IShop Shop { get; }
    [Dependency] private partial IBell Bell { get; }
    [Dependency] private partial ILock Lock { get; }
    /// <summary>
    /// Nullable and a class, so reading it only looks. The same type without the question mark
    /// would be made on demand.
    /// </summary>
    [Dependency] private partial NightGuard? Guard { get; }
    [Dependency] private partial ShopAssistant Assistant { get; }
    [Dependency] private partial IStall? Stall { get; }
    [Dependency] private partial ITheatre? Theatre { get; }

    [Fact]
    public void A_service_is_made_at_its_first_use_and_can_be_replaced()
    {
        var first = Till;
        Assert.Same(first, Till);
        var other = new CashTill();
        // The property has been read before, so this also proves that it does not hold on to the
        // old object.
        Runtime.Set(other);
        Assert.Same(other, Till);
    }

    [Fact]
    public void One_object_serves_by_its_class_and_by_its_interface()
    {
        Assert.Same(Shop, Runtime.Get<CornerShop>());
        Assert.Same(Shop, Runtime.Get<CornerShop>());
    }

    [Fact]
    public void What_replaces_a_class_also_serves_its_interface()
    {
        var fake = new FakeShop();
        // Set under the class only. The interface follows, because CornerShop is the one that
        // provides IShop.
        Runtime.Set<CornerShop>(fake);
        Assert.Same(fake, Shop);
    }

    [Fact]
    public void A_default_serves_only_where_nobody_else_does()
    {
        Assert.IsType<SilentBell>(Bell);
        // OpenDoor also provides this interface but is marked as a default, so it gives way to
        // BrassLock. SilentBell serves because it has no rival.
        Assert.IsType<BrassLock>(Lock);
    }

    [Fact]
    public void A_nullable_dependency_on_a_class_makes_nothing()
    {
        Assert.Null(Guard);
        // An explicit Get makes the guard, and from then on the nullable property finds it.
        var guard = Runtime.Get<NightGuard>();
        Assert.Same(guard, Guard);
    }

    [Fact]
    public void A_nullable_interface_gets_whoever_provides_it_and_nothing_where_nobody_does()
    {
        // Unlike a nullable class, a nullable interface does make its provider. Null is left for
        // interfaces such as ITheatre, which no class here provides.
        Assert.IsType<FruitStall>(Stall);
        Assert.Same(Stall, Runtime.Get<FruitStall>());
        Assert.Null(Theatre);
    }

    [Fact]
    public void Other_threads_find_only_what_is_there()
    {
        Assert.Null(FindElsewhere());
        // The first argument is evaluated first, so Stall is made on the test's own thread before
        // the other thread looks for it.
        Assert.Same(Stall, FindElsewhere());

        IStall? FindElsewhere()
        {
            IStall? found = null;
            var thread = new Thread(() => found = Runtime.Find<IStall>());
            thread.Start();
            // Waits for the thread to end, so that its result is there before it is returned.
            thread.Join();
            return found;
        }
    }

    [Fact]
    public void An_interface_that_nobody_provides_says_how_to_provide_it()
    {
        // NightMarket implements IDisposable, but implementing an interface does not offer it.
        // That takes the attribute which the message names.
        var error = Assert.Throws<InvalidOperationException>(() => Runtime.Get<IDisposable>());
        Assert.Contains("[Service<IDisposable>]", error.Message);
    }

    [Fact]
    public void Components_are_found_in_a_scene_or_get_an_object_of_their_own()
    {
        // The component already exists in a scene, so the dependency takes it and makes no new
        // one.
        var brought = new SceneObject("Shop").AddComponent<ShopAssistant>();
        Assert.Same(brought, Assistant);
        brought.SceneObject.DestroyNow();
        var made = Assistant;
        Assert.True(made.Exists() && made.IsActiveAndEnabled);
        // The old assistant was destroyed, so a new one was made. It lives in the persistent scene
        // and not in an ordinary one.
        Assert.Same(Runtime.Scenes.Persistent, made.SceneObject.Scene);
        Assert.Same(made, Assistant);
    }

    [Fact]
    public void An_ended_service_can_be_read_until_it_is_removed_and_ends_only_once()
    {
        var market = Runtime.Get<NightMarket>();
        Runtime.End(static service => service is NightMarket);
        // Ending disposes the market but leaves it registered, so Get still returns the same
        // object.
        Assert.Equal((market, 1), (Runtime.Get<NightMarket>(), market.Ends));

        Runtime.Remove(static service => service is NightMarket);
        // Removing does not dispose it a second time. Only after that does Get make a new market.
        Assert.Equal(1, market.Ends);
        Assert.NotSame(market, Runtime.Get<NightMarket>());
    }

    internal interface IShop;
    internal interface IBell;
    internal interface ILock;
    internal interface IStall;
    internal interface ITheatre;

    internal sealed class CashTill;
    internal sealed class NightGuard;
    internal sealed class ShopAssistant : Behaviour;

    internal sealed class NightMarket : IDisposable
    {
        public int Ends { get; private set; }
        public void Dispose() => Ends++;
    }

    /// <summary>
    /// Not sealed, so that FakeShop can derive from it and be set in its place.
    /// </summary>
    [Service<IShop>] internal class CornerShop : IShop;
    internal sealed class FakeShop : CornerShop;

    [Service<IStall>] internal sealed class FruitStall : IStall;
    [Service<IBell>(IsDefault = true)] internal sealed class SilentBell : IBell;
    [Service<ILock>(IsDefault = true)] internal sealed class OpenDoor : ILock;
    [Service<ILock>] internal sealed class BrassLock : ILock;
}
