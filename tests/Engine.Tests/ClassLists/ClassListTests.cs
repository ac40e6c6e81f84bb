namespace Engine.Tests.ClassLists;

public class ClassListTests
{
    internal enum Shape
    {
        Round,
        Square,
        Flat,
    }

    internal abstract class Hat;

    internal sealed class HatAttribute(Shape shape, params string[] colors) : ClassAttribute<Hat, Shape>(shape)
    {
        public string[] Colors { get; } = colors;

        public float Height { get; init; }
    }

    [Hat(Shape.Round, "black", "grey \"dark\"", Height = 0.5f)]
    internal sealed class Bowler : Hat;

    [Hat(Shape.Flat)]
    [Hat(Shape.Square)]
    internal sealed class Boater : Hat;

    internal abstract class WornByAttribute : ClassAttribute<Hat>
    {
        public abstract string Wearer { get; }
    }

    internal sealed class WornByAttribute<T> : WornByAttribute
    {
        public override string Wearer => typeof(T).Name;
    }

    [WornBy<string>]
    internal sealed class Beret : Hat;

    [WornBy<int>]
    [WornBy<Shape>]
    internal class Cap : Hat;

    internal sealed class SmallCap : Cap;

    [Fact]
    public void A_class_is_found_by_its_key_and_made()
    {
        var round = Classes.With<HatAttribute>().Find(Shape.Round)!;
        Assert.Equal(typeof(Bowler), round.Class);
        Assert.IsType<Bowler>(round.Create());
        Assert.Equal(["black", "grey \"dark\""], round.Colors);
        Assert.Equal(0.5f, round.Height);
        Assert.Same(Classes.With<HatAttribute>().Find(Shape.Flat)!.Class, Classes.With<HatAttribute>().Find(Shape.Square)!.Class);
    }

    [Fact]
    public void A_list_holds_attributes_that_derive_from_the_one_asked_for_but_no_derived_classes() =>
        Assert.Equal(
            [(typeof(Beret), "String"), (typeof(Cap), "Int32"), (typeof(Cap), "Shape")],
            Classes.With<WornByAttribute>().Select(static worn => (worn.Class, worn.Wearer)));
}
