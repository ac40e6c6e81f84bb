using System.Reflection;
using Backend.Storage;

namespace Backend.Hosting;

/// <summary>All classes of this project that do the same thing, each for its feature.</summary>
internal static class Parts<TPart, TTransaction> where TTransaction : Transaction
{
    private static readonly ConstructorInvoker[] Makers =
    [
        .. typeof(TPart).Assembly.GetTypes()
            .Where(static type => type is { IsAbstract: false } && type.IsAssignableTo(typeof(TPart)))
            .OrderBy(static type => type.FullName, StringComparer.Ordinal)
            .Select(static type => ConstructorInvoker.Create(type.GetConstructor([typeof(TTransaction)]) ?? throw new MissingMethodException($"{type} cannot be made from a {typeof(TTransaction).Name}."))),
    ];

    public static TPart[] Make(TTransaction transaction) => [.. Makers.Select(maker => (TPart)maker.Invoke(transaction))];
}
