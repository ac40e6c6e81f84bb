namespace Engine;

public enum Waveform { Sine, Triangle, Square, Saw, Noise, Pluck }

public enum SoundFilter { None, Low, High, Band }
