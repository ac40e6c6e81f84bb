using System.Numerics;
using Engine.Particles;
using Engine.Rendering;

namespace Game.Match.Effects;

/// <remarks>If an effect cannot be played, the error is reported and the caller continues without it.</remarks>
public sealed partial class PooledParticleSystem
{
    /// <summary>Calls within this time show one effect together, such as the pellets of a shotgun that hit somebody.</summary>
    private const float SecondsOfMoment = 0.08f;

    /// <summary>Plays the effect at the position of this object.</summary>
    [Handler]
    public void Play() => Try(0, static (self, _) =>
    {
        if (!self._instance.Exists())
            self.Take(self.BindPool().Get(self.Transform));
        else if (!self._instance.Transform.Parent.Exists())
            self.Reattach(self._instance.Transform);

        self.PlayInstance(self._pool!.TotalPlaybackTime);
    });

    /// <summary>Plays the effect at a fixed position in the world.</summary>
    public void Play(Vector3 position, Quaternion rotation) => Try((position, rotation), static (self, place) =>
    {
        if (!self._instance.Exists())
            self.Take(self.BindPool().Get(place.position, place.rotation));

        self.Detach();
        self.SetPositionAndRotation(place.position, place.rotation);
        self.PlayInstance(self._pool!.TotalPlaybackTime);
    });

    /// <summary>Plays the effect in a different colour.</summary>
    public void Play(MinMaxGradient startColor) => Try(startColor, static (self, color) =>
    {
        var main = self.Hold().Main;
        (main.StartColor, main.Prewarm) = (color, true);
        self.PlayInstance(self._pool!.TotalPlaybackTime);
    });

    /// <summary>Plays a new copy of the effect with its own material properties.</summary>
    public void Play(Action<MaterialPropertyBlock>? mpbAction) => Try(mpbAction, static (self, action) =>
    {
        self.DestroyInstance();
        self.Take(self.BindPool().Get(action, self.Transform));
        self.PlayInstance(self._pool!.TotalPlaybackTime);
    });

    /// <summary>Plays the effect at a speed that makes it end after this number of seconds.</summary>
    public void Play(float duration) => Play(duration, mpbAction: null);

    public void Play(float duration, Action<MaterialPropertyBlock>? mpbAction) => Try((duration, mpbAction), static (self, wish) =>
    {
        if (!self._instance.Exists())
            self.Take(self.BindPool().Get(wish.duration, wish.mpbAction, self.Transform));

        self.PlayInstance(wish.duration);
    });

    /// <summary>Plays the effect at its normal speed for this number of seconds, with changed particles.</summary>
    public void Play(float duration, float startLifetimeMultiplier, float startSizeMultiplier) =>
        Try((duration, startLifetimeMultiplier, startSizeMultiplier), static (self, wish) =>
        {
            var main = self.Hold().Main;
            (main.StartLifetimeMultiplier, main.StartSizeMultiplier) = (wish.startLifetimeMultiplier, wish.startSizeMultiplier);
            self.PlayInstance(wish.duration);
        });

    public void Play(Vector3 scale)
    {
        Play();
        Resize(scale);
    }

    public void Play(float duration, Vector3 scale)
    {
        Play(duration);
        Resize(scale);
    }

    public void Play(Action<MaterialPropertyBlock>? mpbAction, Vector3 scale)
    {
        Play(mpbAction);
        Resize(scale);
    }

    public void Play(float duration, Action<MaterialPropertyBlock>? mpbAction, Vector3 scale)
    {
        Play(duration, mpbAction);
        Resize(scale);
    }

    public void Play(float duration, Action<MaterialPropertyBlock>? mpbAction, float scale) => Play(duration, mpbAction, new Vector3(scale));

    /// <summary>Emits a number of particles at once.</summary>
    public void Emit(int count)
    {
        BeginAnew();
        Hold();
        EmitInstance(count, _pool!.TotalPlaybackTime);
    }

    /// <summary>
    /// Plays the held effect. Unless it loops or has only just begun, it begins anew, and returns to its pool after this number of seconds.
    /// </summary>
    public void PlayInstance(float duration)
    {
        var effect = Begin();

        // A system that has not ended would only go on, so that the second of two hits or shots would show nothing.
        if (!_pool!.Loop && effect.Time > SecondsOfMoment)
            effect.Stop();

        effect.Play();
        ReturnAfter(duration);
    }

    public void EmitInstance(int count, float duration)
    {
        Begin().Emit(count);
        ReturnAfter(duration);
    }

    private void Try<T>(T wish, Action<PooledParticleSystem, T> play)
    {
        try
        {
            BeginAnew();
            play(this, wish);
        }
        catch (Exception exception)
        {
            Report(exception);
        }
    }

    /// <summary>
    /// Drops the held effect if this object was disabled since. An object reused in the same frame must not continue its previous effect.
    /// </summary>
    private void BeginAnew()
    {
        if (_wasSwitchedOff && IsActiveAndEnabled)
            DestroyInstance();
    }

    /// <summary>Returns the held effect, or takes a new one from the pool.</summary>
    private ParticleSystem Hold() => _instance.Exists() ? _instance : Take(BindPool().Get(Transform));

    private ParticleSystem Take(ParticleSystem instance)
    {
        // A previous effect may have been destroyed, and its entry in the pool has to be removed.
        Return();
        _hasTaken = true;
        return _instance = instance;
    }

    private ParticleSystem Begin()
    {
        CancelInstanceDestruction();
        IsFading = false;
        var instance = Held;
        instance.SceneObject.SetActive(true);
        return instance;
    }

    private void ReturnAfter(float seconds)
    {
        if (!_pool!.Loop)
            DestroyInstance(seconds);
    }

    /// <summary>Attaches a detached effect again. It keeps its height.</summary>
    private void Reattach(Transform instance)
    {
        instance.SetParent(Transform);
        instance.LocalPosition = new Vector3(0, instance.Position.Y, 0);
    }

    private void Resize(Vector3 scale)
    {
        if (_instance.Exists())
            SetInstanceScale(scale);
    }
}
