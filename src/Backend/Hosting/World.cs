using System.Security.Cryptography;
using System.Text;
using Backend.Storage;
using Game.Account.Configuration;
using Protos;

namespace Backend.Hosting;

/// <summary>What all transactions share. Only they use it, so one thread does.</summary>
internal sealed class World(Database database, ConfigGameInfo config, TimeProvider clock, Random random)
{
    private readonly Dictionary<Type, object> _others = [];

    public Database Database => database;
    public MetagameConfigCollection Config { get; } = new(config, clock.GetUtcNow().ToUnixTimeSeconds());

    /// <summary>Names the configuration; another one has another hash.</summary>
    public string ConfigHash { get; } = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(config.ToString())));

    public TimeProvider Clock => clock;
    public Random Random => random;
    public Sessions Sessions { get; } = new();

    /// <summary>True when each transaction makes sure that it stores all that it has changed, which takes time.</summary>
    public bool ChecksTouches { get; init; }

    /// <summary>What a feature keeps in memory; it begins anew with the program.</summary>
    public T Get<T>() where T : class, new()
    {
        if (!_others.TryGetValue(typeof(T), out var found))
            _others.Add(typeof(T), found = new T());

        return (T)found;
    }
}
