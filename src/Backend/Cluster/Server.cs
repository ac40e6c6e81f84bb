using System.Text.Json;

namespace Backend.Cluster;

/// <summary>A member of a cluster, as the others see it.</summary>
/// <param name="Id">By which it is called; no two members have the same.</param>
/// <param name="Type">What it does for the others.</param>
/// <param name="Metadata">More for those who know this type, in JSON.</param>
/// <param name="Hostname">The machine on which it runs.</param>
/// <param name="Frontend">Players come there.</param>
public sealed record Server(string Id, string Type, string Metadata = "{}", string Hostname = "", bool Frontend = false)
{
    internal static Server? Read(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<Server>(text, JsonSerializerOptions.Web);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    internal string Write() => JsonSerializer.Serialize(this, JsonSerializerOptions.Web);
}

/// <summary>What has become of a member.</summary>
public enum ServiceDiscoveryAction
{
    ServerAdded,
    ServerRemoved,
}
