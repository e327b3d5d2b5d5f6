using Xunit;

// Statics and the OpenGL context belong to one running game at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

// Several processes can share the tests.
[assembly: TestFramework("Zomvara.Game.Tests.GameTests", "Game.Tests")]
[assembly: TestCollectionOrderer("Zomvara.Tests.SharedTests+ByName", "Game.Tests")]
