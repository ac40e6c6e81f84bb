using System.Reflection;

namespace Backend.Hosting;

/// <summary>All classes of this project that implement an interface such as <see cref="IArrival"/>, one for each feature.</summary>
internal static class Parts<T>
{
    private static readonly ConstructorInvoker[] Makers =
    [
        .. typeof(T).Assembly.GetTypes()
            .Where(static type => type is { IsAbstract: false } && type.IsAssignableTo(typeof(T)))
            .OrderBy(static type => type.FullName, StringComparer.Ordinal)
            .Select(static type => ConstructorInvoker.Create(type.GetConstructor([typeof(Visit)]) ?? throw new MissingMethodException($"{type} cannot be made from a visit."))),
    ];

    public static T[] Make(Visit visit) => [.. Makers.Select(maker => (T)maker.Invoke(visit))];
}
