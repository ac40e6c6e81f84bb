using System.Numerics;
using Engine.Particles;
using Engine.Rendering;

namespace Game.Match.Effects;

/// <remarks>An effect that cannot be played is reported and missing; whoever plays it goes on.</remarks>
public sealed partial class PooledParticleSystem
{
    /// <summary>Plays the effect where this object stands.</summary>
    public void Play() => Try(0, static (self, _) =>
    {
        if (!self._instance.Exists())
            self.Take(self.BindPool().Get(self.Transform));
        else if (!self._instance.Transform.Parent.Exists())
            self.Reattach(self._instance.Transform);

        self.PlayInstance(self._pool!.TotalPlaybackTime);
    });

    /// <summary>Plays the effect at a place of the world, which it keeps.</summary>
    public void Play(Vector3 position, Quaternion rotation) => Try((position, rotation), static (self, place) =>
    {
        if (!self._instance.Exists())
            self.Take(self.BindPool().Get(place.position, place.rotation));

        self.Detach();
        self.SetPositionAndRotation(place.position, place.rotation);
        self.PlayInstance(self._pool!.TotalPlaybackTime);
    });

    /// <summary>Plays the effect in another colour.</summary>
    public void Play(MinMaxGradient startColor) => Try(startColor, static (self, color) =>
    {
        var main = self.Hold().Main;
        (main.StartColor, main.Prewarm) = (color, true);
        self.PlayInstance(self._pool!.TotalPlaybackTime);
    });

    /// <summary>Plays a fresh effect with material values of its own.</summary>
    public void Play(Action<MaterialPropertyBlock>? mpbAction) => Try(mpbAction, static (self, action) =>
    {
        self.DestroyInstance();
        self.Take(self.BindPool().Get(action, self.Transform));
        self.PlayInstance(self._pool!.TotalPlaybackTime);
    });

    /// <summary>Plays the effect so that it is over after the given seconds.</summary>
    public void Play(float duration) => Play(duration, mpbAction: null);

    public void Play(float duration, Action<MaterialPropertyBlock>? mpbAction) => Try((duration, mpbAction), static (self, wish) =>
    {
        if (!self._instance.Exists())
            self.Take(self.BindPool().Get(wish.duration, wish.mpbAction, self.Transform));

        self.PlayInstance(wish.duration);
    });

    /// <summary>Plays the effect at its own speed for the given seconds, with other particles.</summary>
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

    /// <summary>Sends out so many particles at once.</summary>
    public void Emit(int count)
    {
        BeginAnew();
        Hold();
        EmitInstance(count, _pool!.TotalPlaybackTime);
    }

    /// <summary>Plays the held effect and, unless it repeats, gives it back after so many seconds.</summary>
    public void PlayInstance(float duration)
    {
        Begin().Play();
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

    /// <summary>An object that comes out of a pool in the frame in which it went there plays an effect of its own, not the last one's.</summary>
    private void BeginAnew()
    {
        if (_wasSwitchedOff && IsActiveAndEnabled)
            DestroyInstance();
    }

    /// <summary>The held effect, or else a new one below this object.</summary>
    private ParticleSystem Hold() => _instance.Exists() ? _instance : Take(BindPool().Get(Transform));

    private ParticleSystem Take(ParticleSystem instance)
    {
        // An effect before may have been destroyed.
        Return();
        _hasTaken = true;
        return _instance = instance;
    }

    private ParticleSystem Begin()
    {
        CancelInstanceDestruction();
        var instance = Held;
        instance.SceneObject.SetActive(true);
        return instance;
    }

    private void ReturnAfter(float seconds)
    {
        if (!_pool!.Loop)
            DestroyInstance(seconds);
    }

    /// <summary>Brings a detached effect back; it keeps its height.</summary>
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
