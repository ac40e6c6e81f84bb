/*
 * Loads the program's own assemblies from the test's output directory, collects their network
 * behaviours and wire records, and checks that no two of them share a stable hash.
 */
using System.Reflection;
using Engine.Network;

namespace Thicket.Tests;

public class WireNameTests
{
    /// <summary>The compiler compares the types of one assembly only.</summary>
    [Fact]
    public void All_assemblies_together_give_every_type_on_the_wire_a_number_of_its_own()
    {
        var types = Directory.GetFiles(AppContext.BaseDirectory, "*.dll")
            .Select(static file => Path.GetFileNameWithoutExtension(file))
            .Where(static name => name.StartsWith("Engine", StringComparison.Ordinal) || name.StartsWith("Game", StringComparison.Ordinal) || name == "Thicket")
            .SelectMany(static name => Assembly.Load(name).GetTypes())
            .Where(static type => !type.IsInterface && (type.IsSubclassOf(typeof(NetworkBehaviour)) || IsRecord(type)))
            .ToArray();

        // Keeps the test from passing merely because the filters above found few types or none.
        Assert.True(types.Length > 100);
        // Two types with the same hash would leave one distinct value fewer than there are types.
        Assert.Equal(types.Length, types.Select(StableHash.Of).Distinct().Count());
    }

    private static bool IsRecord(Type type) =>
        type.GetInterfaces().Any(static candidate => candidate.IsGenericType && candidate.GetGenericTypeDefinition() == typeof(IWireRecord<>));
}
