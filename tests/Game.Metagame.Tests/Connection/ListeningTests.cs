/*
 * Checks that one call of ListensAttribute.MakeAll subscribes the game to the pushes that
 * interfaces in the assembly of Push declare as public static fields. The test puts a recording
 * client into Runtime first, because MakeAll has to reach its Subscribe, and then compares the
 * declared routes with the recorded ones.
 */
using System.Reflection;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Google.Protobuf;

namespace Game.Metagame.Tests.Connection;

public sealed class ListeningTests : CacheTest
{
    [Fact]
    public void Whoever_has_logged_in_hears_all_that_servers_say()
    {
        Assert.NotNull(Caches);
        var client = new HearingClient();
        Runtime.Set<IMetagameClient>(client);
        ListensAttribute.MakeAll();

        // A field's type is Push with some message type filled in, but its Name is the same for
        // all of them, so comparing names finds every push. Route is read through dynamic because
        // the message type is unknown here.
        var pushes = typeof(Push<>).Assembly.GetTypes().Where(static type => type.IsInterface)
            .SelectMany(static type => type.GetFields(BindingFlags.Static | BindingFlags.Public))
            .Where(static field => field.FieldType.Name == typeof(Push<>).Name)
            .Select(static field => (string)((dynamic)field.GetValue(null)!).Route);
        Assert.Empty(pushes.Except(client.Heard));
    }

    private sealed class HearingClient : IMetagameClient
    {
        public event Action<ConnectionEvent, RequestException?>? Changed { add { } remove { } }

        public HashSet<string> Heard { get; } = [];
        public bool IsConnected => true;
        public bool IsDisposed => false;
        public bool IsSilenced => false;

        public void Subscribe<T>(Push<T> push, Action<T> handler) where T : IMessage<T>, new() => Heard.Add(push.Route);

        public void Unsubscribe<T>(Push<T> push) where T : IMessage<T>, new()
        {
        }

        /// <summary>
        /// This task never completes, so whoever sends a request just keeps waiting.
        /// </summary>
        public Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new() => new TaskCompletionSource<T>().Task;
        public Task<ulong> HealthCheck() => Task.FromResult(0ul);

        public void Connect()
        {
        }

        public void Reconnect()
        {
        }

        public void Disconnect()
        {
        }

        public void ForceDisconnect()
        {
        }

        public void Dispose()
        {
        }
    }
}
