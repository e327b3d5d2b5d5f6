using Xunit;

// Statics and the OpenGL context belong to one running game at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
