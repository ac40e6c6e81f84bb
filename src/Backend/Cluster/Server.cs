using System.Text.Json;

namespace Backend.Cluster;

/// <summary>A member of a cluster, as the others see it.</summary>
/// <param name="Id">The unique id by which other members call it.</param>
/// <param name="Type">The member's role.</param>
/// <param name="Metadata">Further data for members that know this type, in JSON.</param>
/// <param name="Hostname">The machine on which it runs.</param>
/// <param name="Frontend">True if players connect to it.</param>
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

/// <summary>Whether a member has joined or left.</summary>
public enum ServiceDiscoveryAction
{
    ServerAdded,
    ServerRemoved,
}
