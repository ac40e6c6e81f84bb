using System.Reflection;
using Game.Account.Connection;
using Game.Account.Journeys;
using Game.Account.Routes;
using Game.Account.SpinWheels;
using Game.Metagame.Connection;

namespace Game.Metagame.Tests.Connection;

public sealed class ListensTests : CacheTest
{
    [Fact]
    public void Whatever_the_server_says_unasked_is_heard_from_the_login_on()
    {
        var client = DispatchProxy.Create<IMetagameClient, Ear>();
        Runtime.Set(client);
        Caches.Serve();
        ListensAttribute.MakeAll();

        var pushes = from type in typeof(Push<>).Assembly.GetTypes()
                     from field in type.GetFields(BindingFlags.Static | BindingFlags.Public)
                     where field.FieldType.IsGenericType && field.FieldType.GetGenericTypeDefinition() == typeof(Push<>)
                     select field.GetValue(null);

        // Live-ops features subscribe by themselves, each for as long as it runs, and so does the program that keeps the connection.
        object[] ofFeatures = [ISpinWheels.Triggered, JourneyPushes.Changed, ILogin.SentAway];
        Assert.Empty(pushes.Except(((Ear)(object)client).Heard).Except(ofFeatures));
    }

    /// <summary>A client that only notes the pushes to which the game subscribes.</summary>
    public class Ear : DispatchProxy
    {
        public List<object?> Heard { get; } = [];

        protected override object? Invoke(MethodInfo? method, object?[]? args)
        {
            if (method!.Name == nameof(IMetagameClient.Subscribe))
                Heard.Add(args![0]);

            return method.ReturnType == typeof(bool) ? false : null;
        }
    }
}
