/*
 * Checks that MatchMix turns other sounds down after a wound and plays a heartbeat at low health.
 * The constructor joins a player to a dedicated match and sets up the mix on her side. Wounds and
 * healing are applied on the server through Do, and their effect is read from the audio system of
 * her client once the match has run on.
 */
using Game.Match.Cameras;
using Game.Match.Health;
using Game.Match.Tests.Flow;

namespace Game.Match.Tests.Cameras;

/// <summary>The loudness of the player's own sounds and of those of others.</summary>
public sealed class MatchMixTests : IDisposable
{
    private readonly OpenMatch _match = OpenMatch.Dedicated();
    private readonly Visitor _ann;
    private readonly AudioSystem _audio;

    public MatchMixTests()
    {
        _ann = _match.Join("ann");
        _match.Wait(5); // from then on the player can be hurt
        _audio = _ann.Side.Run(static () =>
        {
            new SceneObject("Mix").AddComponent<MatchMix>();
            return Runtime.Current.Get<AudioSystem>();
        });
        // The loading is not awaited here, so the match runs on for a moment to let it finish.
        _ann.Side.Run(() => _audio.AddBank("PlayerSounds", Runtime.Current.Get<AssetDatabase>().Load<AudioBank>("PlayerSounds")!).Forget());
        _match.Wait(0.1);
    }

    public void Dispose() => _match.Dispose();

    [Fact]
    public void Others_step_back_for_as_long_as_a_wound_hurts()
    {
        Assert.Equal((_ann.Own!.SceneObject, 0), (_audio.Focus, _audio.Ducking));
        var little = Hurt(100);
        _match.Wait(2);
        Assert.Equal(0, _audio.Ducking);
        // The second wound is dealt while the arguments are worked out, after the first has faded.
        // It must turn the others down by at least 0.1 more.
        Assert.InRange(little, 0.001f, Hurt(700) - 0.1f);
    }

    [Fact]
    public void A_heart_beats_while_little_life_is_left()
    {
        Assert.False(_audio.IsPlaying("Heartbeat"));
        // Takes all but 300 points, whatever the animal's full health is.
        Hurt(_ann.Own!.GetComponent<HealthController>()!.CurrentHealth - 300);
        _match.Wait(3);
        Assert.True(_audio.IsPlaying("Heartbeat"));
        Do(static health => health.HealPercent(90, ChangeHealthOrigin.HealConsumable, force: false));
        _match.Wait(1);
        Assert.False(_audio.IsPlaying("Heartbeat"));
    }

    /// <returns>The largest share by which other sounds were turned down.</returns>
    private float Hurt(int damage)
    {
        Do(health => health.TakeDamage(damage, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        var most = 0f;
        // Samples 0.3 seconds in small steps, because the ducking fades again and a single reading
        // could miss its peak.
        for (var i = 0; i < 15; i++)
        {
            _match.Wait(0.02);
            most = MathF.Max(most, _audio.Ducking);
        }

        return most;
    }

    /// <summary>
    /// The client's own object is only a copy, so its counterpart on the server is looked up and
    /// changed there.
    /// </summary>
    private void Do(Action<HealthController> action) => _match.ServerSide.Run(() => action(_match.ServerSide.Find(_ann.Own!).GetComponent<HealthController>()!));
}
