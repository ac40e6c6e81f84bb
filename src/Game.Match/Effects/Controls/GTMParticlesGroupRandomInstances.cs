using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Plays random effects one after the other, each at a random place.</summary>
public sealed partial class GTMParticlesGroupRandomInstances : Behaviour
{
    [Dependency] private partial RandomSource Random { get; }

    [Field] private bool _playOnAwake = true;
    [Field] private List<TransformsAndTemplatesGroup> _particleGroups = [];

    private bool _isPlaying;

    /// <summary>Starts again. The number of effects played so far still counts towards the maximum.</summary>
    [Handler]
    public void Play()
    {
        _isPlaying = true;
        foreach (var group in _particleGroups)
            group.Begin();
    }

    protected override void Start()
    {
        if (_playOnAwake)
            Play();
    }

    protected override void Update()
    {
        if (!_isPlaying)
            return;

        foreach (var group in _particleGroups)
        {
            if (group.IsDue(Runtime.Current.Time.Delta))
                group.Spawn(Random);
        }
    }

    /// <summary>A group of places and effects that are combined at random.</summary>
    public sealed partial class TransformsAndTemplatesGroup
    {
        /// <summary>Seconds until the first effect may start, and until the last one.</summary>
        [Field] private float _delay;
        [Field] private float _duration = 1;

        /// <summary>Effects per second, and the total maximum.</summary>
        [Field] private float _rating = 1;
        [Field] private int _maxParticles = 10;

        [Field] private List<Transform> _transforms = [];
        [Field] private List<SceneObject> _particles = [];

        private float _time;
        private float _sinceLast;
        private int _count;
        private bool _isPlaying;

        internal void Begin() => (_isPlaying, _time, _sinceLast) = (true, 0, 0);

        internal bool IsDue(float seconds)
        {
            _time += seconds;
            _sinceLast += seconds;
            _isPlaying &= _time < _duration && _count < _maxParticles;
            if (!_isPlaying || _time <= _delay || _sinceLast * _rating <= 1 || _transforms.Count == 0 || _particles.Count == 0)
                return false;

            _sinceLast = 0;
            _count++;
            return true;
        }

        internal void Spawn(RandomSource random)
        {
            var place = _transforms[random.Next(_transforms.Count)];
            var made = _particles[random.Next(_particles.Count)].Instantiate(place.SceneObject);
            if (made.GetComponent<ParticleSystem>() is { } effect)
                effect.Play();
        }
    }
}
