/*
 * Checks the lists of classes that bear an attribute derived from ClassAttribute. Classes.With
 * gives the list for one attribute type, Find looks an entry up by its key, On by the class that
 * bears it, and Create makes an instance. The hats below carry these attributes in different ways:
 * with a key, several times, through a generic form, or not at all.
 */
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

    /// <summary>
    /// The shape goes to the base as the key for Find, while the colours and the height are only
    /// data.
    /// </summary>
    internal sealed class HatAttribute(Shape shape, params string[] colors) : ClassAttribute<Hat, Shape>(shape)
    {
        public string[] Colors { get; } = colors;

        public float Height { get; init; }
    }

    [Hat(Shape.Round, "black", "grey \"dark\"", Height = 0.5f)]
    internal sealed class Bowler : Hat;

    /// <summary>
    /// Two attributes make two entries with different keys, and both lead to this class.
    /// </summary>
    [Hat(Shape.Flat)]
    [Hat(Shape.Square)]
    internal sealed class Boater : Hat;

    internal abstract class WornByAttribute : ClassAttribute<Hat>
    {
        /// <summary>
        /// Abstract on a base without type parameter, so one list can hold the attributes of
        /// different T and read them alike.
        /// </summary>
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

    /// <summary>
    /// Bears no attribute of its own. The list test expects it to be absent although its base class
    /// Cap is listed.
    /// </summary>
    internal sealed class SmallCap : Cap;

    [Fact]
    public void A_class_is_found_by_its_key_and_made()
    {
        var round = Classes.With<HatAttribute>().Find(Shape.Round)!;
        Assert.Equal(typeof(Bowler), round.Class);
        Assert.IsType<Bowler>(round.Create());
        // The quotation marks inside the second colour must come through unharmed.
        Assert.Equal(["black", "grey \"dark\""], round.Colors);
        Assert.Equal(0.5f, round.Height);
        Assert.Same(round, Classes.With<HatAttribute>().On(typeof(Bowler)));
        Assert.Null(Classes.With<HatAttribute>().On(typeof(Beret)));
        Assert.Same(Classes.With<HatAttribute>().Find(Shape.Flat)!.Class, Classes.With<HatAttribute>().Find(Shape.Square)!.Class);
    }

    internal interface ISized
    {
        static abstract int Size { get; }
    }

    internal sealed class SizedAttribute : ClassAttribute
    {
        public int Size { get; private set; }

        /// <summary>
        /// Takes the size from the static member of T. Size stays 0 until this is called with the
        /// class that bears the attribute.
        /// </summary>
        public void For<T>() where T : ISized => Size = T.Size;
    }

    /// <summary>
    /// The constructor needs an argument, and the test reads only the class and the static size,
    /// without making a crown.
    /// </summary>
    [Sized]
    internal sealed class Crown(int size) : Hat, ISized
    {
        public static int Size => 7;

        public int Own => size;
    }

    [Fact]
    public void An_attribute_can_ask_the_class_itself() =>
        Assert.Equal((typeof(Crown), 7), Classes.With<SizedAttribute>().Select(static sized => (sized.Class, sized.Size)).Single());

    /// <summary>
    /// Cap appears twice because it bears two attributes, and int shows up under its runtime name,
    /// Int32.
    /// </summary>
    [Fact]
    public void A_list_holds_attributes_that_derive_from_the_one_asked_for_but_no_derived_classes() =>
        Assert.Equal(
            [(typeof(Beret), "String"), (typeof(Cap), "Int32"), (typeof(Cap), "Shape")],
            Classes.With<WornByAttribute>().Select(static worn => (worn.Class, worn.Wearer)));
}
